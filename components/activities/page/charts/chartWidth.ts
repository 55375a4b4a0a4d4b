/** The margins of the page and its cards, on both sides together. */
const SIDES = 56;

export const chartWidth = (windowWidth: number) => Math.max(180, Math.min(600, windowWidth - SIDES));
