/** From this font scale on, rows of figures and buttons switch to a layout for large text. */
export const LARGE_FONT_SCALE = 1.35;
