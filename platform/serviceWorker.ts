/** Not needed on a phone, where the app's files are installed. */
export const startServiceWorker = async (): Promise<void> => {};
