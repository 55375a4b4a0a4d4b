/** Pages of the phone's own settings. Each rejects when it can't be opened. */
export interface SystemSettings {
  /** The app's page, with its permissions. */
  openApp(): Promise<void>;
  /** Where Android lists the apps that it may put to sleep; resolves once the user is back. */
  openBattery(): Promise<void>;
}
