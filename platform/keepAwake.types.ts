/** Keeps the display from going dark. */
export interface KeepAwake {
  /** Rejects if the phone doesn't allow it. */
  on(): Promise<void>;
  off(): Promise<void>;
}
