/** Updates of the app's own code over the air. A build without them reports itself disabled. */
export interface CodeUpdates {
  isEnabled(): boolean;
  /** The channel that the build takes its updates from, or null. */
  channel(): string | null;
  isAvailable(): Promise<boolean>;
  /** The running app goes on; the update takes effect at the next start. */
  fetch(): Promise<void>;
}
