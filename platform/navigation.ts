import { type Href, router, useNavigationContainerRef } from 'expo-router';
import { CommonActions } from 'expo-router/react-navigation';
import { useEffect } from 'react';
import { Platform } from 'react-native';
import type { Navigation } from './navigation.types';

type Root = ReturnType<typeof useNavigationContainerRef>;

let root: Root | null = null;

/** The state of the root stack. Expo Router wraps it in a single screen of its own, "__root". */
function openScreens() {
  const outer = root?.isReady() ? root.getRootState() : undefined;
  const own = outer?.routes.find(({ name }) => name === '__root');
  const state = own ? own.state : outer;
  return state?.key ? state : undefined;
}

/** Closes all screens below the open one, except those that `isWanted` keeps. */
function keepOnlyOpenScreen(isWanted: (name: string) => boolean = () => false) {
  const state = openScreens();
  const open = state?.index ?? 0;
  const kept = state?.routes.filter(({ name }, at) => at === open || isWanted(name));
  if (!state || !kept || kept.length === state.routes.length) return;
  const next = { ...state, routes: kept, index: kept.length - 1 } as never;
  root?.dispatch({ ...CommonActions.reset(next), target: state.key });
}

/**
 * The browser's history knows only the address of the page that the app started with, so Back would open that page
 * anew. This adds the open screens, once the router listens for changes.
 */
function completeBrowserHistory(container: Root) {
  const timer = setTimeout(() => {
    const state = container.getRootState();
    if (state) container.resetRoot({ ...state });
  });
  return () => clearTimeout(timer);
}

/**
 * For the outermost screen only. While the user is signed in, it removes the sign-in screens from the stack,
 * so that Back never leads to one of them.
 */
export function useNavigationRoot(isSignedIn: boolean, signInScreens: readonly string[]) {
  const container = useNavigationContainerRef();
  useEffect(() => (Platform.OS === 'web' ? completeBrowserHistory(container) : undefined), [container]);
  useEffect(() => {
    root = container;
    if (!isSignedIn) return;
    const leave = () => keepOnlyOpenScreen((name) => !signInScreens.includes(name));
    leave();
    return container.addListener('state', leave);
  }, [container, isSignedIn, signInScreens]);
}

export const navigation = {
  push: (route) => router.push(route as Href),
  replace: (route) => router.replace(route as Href),
  reset(route) {
    keepOnlyOpenScreen();
    router.replace(route as Href);
  },
  back: (otherwise) => (router.canGoBack() ? router.back() : router.replace(otherwise as Href)),
  closeAndOpen(route) {
    if (!router.canGoBack()) return router.replace(route as Href);
    router.back();
    router.push(route as Href);
  },
  backTo: (route) => router.dismissTo(route as Href),
} satisfies Navigation;
