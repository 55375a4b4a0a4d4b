export interface Navigation {
  push(route: string): void;
  replace(route: string): void;
  /** Opens the route and closes all other screens. For a change of account. */
  reset(route: string): void;
  /** Goes one step back. If there is no screen to go back to, it opens the other route. */
  back(otherwise: string): void;
  /** Goes back to the route's screen if that is open below. Otherwise the route replaces this screen. */
  backTo(route: string): void;
  /** Closes the open page and opens the route instead. Back then leads to the page before. */
  closeAndOpen(route: string): void;
}
