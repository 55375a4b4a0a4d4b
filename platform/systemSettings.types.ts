/** Opens pages of the phone's settings. Each function rejects if its page can't open. */
export interface SystemSettings {
  /** The app's page, with its permissions. */
  openApp(): Promise<void>;
  /** The list of apps that Android may stop to save battery. Resolves when the user is back. */
  openBattery(): Promise<void>;
}
