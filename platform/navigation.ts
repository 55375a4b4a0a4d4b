import { type Href, router } from 'expo-router';
import type { Navigation } from './navigation.types';

// Routes that services hand over are texts that have passed an allow-list, which typed routes can't know.
export const navigation = {
  push: (route) => router.push(route as Href),
  replace: (route) => router.replace(route as Href),
  reset(route) {
    if (router.canDismiss()) router.dismissAll();
    router.replace(route as Href);
  },
} satisfies Navigation;
