export interface Errors {
  /** Reports every uncaught error, which is then handled as usual. Returns a function that stops this. */
  watch(listener: (error: unknown, kind: 'uncaught' | 'fatal' | 'rejected') => void): () => void;
}
