/** The phone draws a list's further rows between the steps of a scroll by itself. */
export const drawListsWhileScrolling = () => {};
