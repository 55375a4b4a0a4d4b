import type { Navigation } from './navigation.types';

/** Every navigation of the app in a test, newest last. */
export const visitedRoutes: string[] = [];

export const navigation = {
  push: (route) => void visitedRoutes.push(`push ${route}`),
  replace: (route) => void visitedRoutes.push(`replace ${route}`),
  reset: (route) => void visitedRoutes.push(`reset ${route}`),
  back: (otherwise) => void visitedRoutes.push(`back ${otherwise}`),
  closeAndOpen: (route) => void visitedRoutes.push(`hand over to ${route}`),
  backTo: (route) => void visitedRoutes.push(`back to ${route}`),
} satisfies Navigation;
