import type { Navigation } from './navigation.types';

/** What the code under test asked for, newest last: "replace /login". */
export const visited: string[] = [];

export const navigation = {
  push: (route) => void visited.push(`push ${route}`),
  replace: (route) => void visited.push(`replace ${route}`),
  navigate: (route) => void visited.push(`navigate ${route}`),
  back: () => void visited.push('back'),
  canGoBack: () => false,
} satisfies Navigation;
