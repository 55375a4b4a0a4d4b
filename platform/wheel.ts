/** Only a mouse has one. */
export const scrollFromBeside = () => {};
