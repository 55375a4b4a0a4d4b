/** Keeps the display from going dark. */
export interface KeepAwake {
  /** Rejects where the phone won't. */
  on(): Promise<void>;
  off(): Promise<void>;
}
