// Not needed on a phone, where all of the app's code is in one file.
export {};
