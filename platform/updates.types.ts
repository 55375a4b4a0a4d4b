/** Over-the-air updates of the app's code. Some builds don't support them. */
export interface CodeUpdates {
  isEnabled(): boolean;
  /** The channel that the build takes its updates from, or null. */
  channel(): string | null;
  isAvailable(): Promise<boolean>;
  /** Downloads the update, which takes effect at the next start. */
  fetch(): Promise<void>;
}
