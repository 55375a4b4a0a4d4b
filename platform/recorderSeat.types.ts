export interface RecorderSeat {
  /** Whether this copy of the app is the one that records. Keeps the seat until the app closes. */
  take(): Promise<boolean>;
  /** Settles once it is, however long another copy stays open. */
  taken(): Promise<void>;
}
