/** An event with listeners, called in the order in which they subscribed. Each is added only once. */
export function createSignal<Values extends unknown[] = []>() {
  const listeners = new Set<(...values: Values) => void>();
  return {
    emit(...values: Values) {
      for (const listener of listeners) listener(...values);
    },
    /** Returns a function that ends the subscription. */
    subscribe(listener: (...values: Values) => void): () => void {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
  };
}
