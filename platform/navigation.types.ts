export interface Navigation {
  push(route: string): void;
  replace(route: string): void;
  /** Goes back to the route when it is already open, else opens it. */
  navigate(route: string): void;
  back(): void;
  canGoBack(): boolean;
}
