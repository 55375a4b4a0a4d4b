import type { Navigation } from './navigation.types';

/** Every navigation of the app in a test, newest last. */
export const visited: string[] = [];

export const navigation = {
  push: (route) => void visited.push(`push ${route}`),
  replace: (route) => void visited.push(`replace ${route}`),
  reset: (route) => void visited.push(`reset ${route}`),
  canGoBack: () => false,
  back: (otherwise) => void visited.push(`back ${otherwise}`),
  handOver: (route) => void visited.push(`hand over to ${route}`),
  backTo: (route) => void visited.push(`back to ${route}`),
} satisfies Navigation;
