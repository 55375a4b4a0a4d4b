import * as Updates from 'expo-updates';

/** Updates of the app's own code over the air. A build without them reports itself disabled. */
export const codeUpdates = {
  isEnabled: () => Updates.isEnabled,
  isAvailable: async () => (await Updates.checkForUpdateAsync()).isAvailable,
  /** The running app goes on; the update takes effect at the next start. */
  fetch: async () => void (await Updates.fetchUpdateAsync()),
};
