/** The room that the page and its cards leave at both sides of the screen. */
const SIDES = 56;

export const chartWidth = (windowWidth: number) => Math.max(180, Math.min(600, windowWidth - SIDES));
