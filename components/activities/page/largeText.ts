/** From here on what stood side by side stands one below the other. */
export const LARGE_FONT_SCALE = 1.35;
