export interface Errors {
  /** Hears of errors that nothing in the app has caught, which go their usual way all the same. Ends with the call. */
  watch(listener: (error: unknown, kind: 'uncaught' | 'fatal' | 'rejected') => void): () => void;
}
