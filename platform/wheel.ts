/** Not needed on a phone, which has no mouse wheel. */
export const scrollPageFromMargins = () => {};
