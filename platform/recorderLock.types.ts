export interface RecorderLock {
  /** Tries to make this copy of the app the only one that may record, until it closes. */
  tryAcquire(): Promise<boolean>;
  /** Resolves once this copy may record. That takes as long as another copy stays open. */
  acquire(): Promise<void>;
}
