/** A phone has the app's files from the start. */
export const keepAppFiles = async (): Promise<void> => {};
