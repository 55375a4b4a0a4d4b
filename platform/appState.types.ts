export type AppStateName = 'active' | 'background' | 'inactive' | 'unknown' | 'extension';

export interface AppStateSource {
  current(): AppStateName;
  /** Returns the operation that ends the subscription. */
  subscribe(listener: (state: AppStateName) => void): () => void;
}
