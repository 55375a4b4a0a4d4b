export type AppStateName = 'active' | 'background' | 'inactive' | 'unknown' | 'extension';

export interface AppStateSource {
  current(): AppStateName;
  /** Returns a function that ends the subscription. */
  subscribe(listener: (state: AppStateName) => void): () => void;
}
