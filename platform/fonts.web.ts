/** index.html declares the fonts, and the browser loads them together with the app's code. */
export const useAppFonts = (): boolean => true;
