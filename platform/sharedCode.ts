// On the phone all of the app's code comes in one piece.
export {};
