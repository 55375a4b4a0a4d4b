export interface Navigation {
  push(route: string): void;
  replace(route: string): void;
  /** Leaves no other screen behind: for a change of account. */
  reset(route: string): void;
  canGoBack(): boolean;
  /** One step back, or to the other route where there is no screen to go back to. */
  back(otherwise: string): void;
  /** Back down to the screen when it is open below this one; otherwise the route takes this screen's place. */
  backTo(route: string): void;
  /** Opens the route in place of the open page, to which nothing leads back: Back goes to what was before it. */
  handOver(route: string): void;
}
