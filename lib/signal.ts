/** Tells those who want to know. Listeners are called in the order in which they came, each once. */
export function createSignal<Values extends unknown[] = []>() {
  const listeners = new Set<(...values: Values) => void>();
  return {
    emit(...values: Values) {
      for (const listener of listeners) listener(...values);
    },
    /** Returns the operation that ends the subscription. */
    subscribe(listener: (...values: Values) => void): () => void {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
  };
}
