import type { Navigation } from './navigation.types';

/** What the code under test asked for, newest last: "replace /login". */
export const visited: string[] = [];

export const navigation = {
  push: (route) => void visited.push(`push ${route}`),
  replace: (route) => void visited.push(`replace ${route}`),
  reset: (route) => void visited.push(`reset ${route}`),
} satisfies Navigation;
