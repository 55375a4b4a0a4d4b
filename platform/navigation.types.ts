export interface Navigation {
  push(route: string): void;
  replace(route: string): void;
}
