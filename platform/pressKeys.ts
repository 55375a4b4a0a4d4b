/** Not needed on a phone, which lets the keyboard press everything that has the focus. */
export const enablePressKeys = () => {};
