/** The page itself names the faces, and the browser fetches them while the app's code loads. */
export const useAppFonts = (): boolean => true;
