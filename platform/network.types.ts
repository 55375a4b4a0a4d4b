export interface Network {
  /** False only if the phone says that it is offline. If it doesn't know, it counts as online. */
  isOnline(): boolean;
  /** Returns a function that ends the subscription. */
  subscribe(listener: (isOnline: boolean) => void): () => void;
}
