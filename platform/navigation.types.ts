export interface Navigation {
  push(route: string): void;
  replace(route: string): void;
  /** Leaves no other screen behind: for a change of account. */
  reset(route: string): void;
}
