export interface Network {
  /** False only while the phone says so: what it doesn't know counts as online. */
  isOnline(): boolean;
  /** Returns the operation that ends the subscription. */
  subscribe(listener: (isOnline: boolean) => void): () => void;
}
