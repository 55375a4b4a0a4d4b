import {
  type NavigationAction,
  type Router,
  TabActions,
  type TabNavigationState,
} from 'expo-router/react-navigation';
import { Platform } from 'react-native';

/** The name of the tab that holds all pages without a button in the tab bar. They share one stack. */
export const PAGES_TAB = '(pages)';

/** For a tab button: goes back to the open pages as they are, without opening one. */
export const returnToPages = () => TabActions.jumpTo(PAGES_TAB);

const isReturn = ({ type, payload }: NavigationAction) =>
  type === 'JUMP_TO' && payload !== undefined && !('params' in payload && payload.params);

type Tabs = TabNavigationState<Record<string, object | undefined>>;

/** How many pages are sending something. */
let busyPages = 0;

/** Keeps the open pages until the returned function is called. Pages opened from a tab go on top of them. */
export function keepPagesOpen(): () => void {
  busyPages += 1;
  return () => {
    busyPages -= 1;
  };
}

let lastKey = 0;

/** Empties the stack of pages. The router makes a new stack when the key changes. */
function withEmptyPagesStack<State extends Partial<Tabs>>(tabs: State): State {
  const old = tabs.routes?.find(({ name }) => name === PAGES_TAB);
  if (!old) return tabs;
  lastKey += 1;
  const key = `${PAGES_TAB}-${lastKey}`;
  const { name, params } = old;
  return {
    ...tabs,
    routes: tabs.routes!.map((route) => (route === old ? { name, params, key } : route)),
    history: tabs.history?.map((entry) => (entry.key === old.key ? { ...entry, key } : entry)),
  };
}

/** A tab that replaces the open one also replaces it in the history, so that Back from a page leads to it. */
function replaceInHistory(tabs: Tabs, { history }: Tabs): Tabs {
  const { key } = tabs.routes[tabs.index]!;
  const earlier = history.slice(0, -1).filter((entry) => entry.key !== key);
  return { ...tabs, history: [...earlier, { type: 'route', key }] };
}

/**
 * Fills up the history, for browsers. The router moves the browser's history by as many steps as this one grows
 * or shrinks. But when a tab is opened again, its older entries are removed here. The browser's Back would then
 * skip a page or leave the app.
 */
function padHistoryForBrowser(tabs: Tabs, before: Tabs, isInPlace: boolean): Tabs {
  if (Platform.OS !== 'web') return tabs;
  const isStepBack = isInPlace && tabs.history.at(-1)?.key === before.history.at(-2)?.key;
  const change = isStepBack ? -1 : isInPlace ? 0 : 1;
  const missing = before.history.length + change - tabs.history.length;
  if (missing <= 0) return tabs;
  return { ...tabs, history: [...Array(missing).fill(tabs.history[0]), ...tabs.history] };
}

const isAtPages = ({ routes, index }: Tabs) => routes[index]?.name === PAGES_TAB;

/**
 * The tabs' router, changed for the stack of pages. Tabs keep what was open in them. Pages mustn't: a hill opened from
 * the feed would have last week's hill behind it, and a form would come back with its old text. So the stack is emptied
 * when a page is opened from outside it, and when it is left by Back or for a tab that takes its place. Pressing a tab
 * button keeps it: Back and `returnToPages` lead to it.
 */
export function resetPagesOnEntry<Action extends NavigationAction>(
  router: Router<Tabs, Action>,
): Partial<Router<Tabs, Action>> {
  return {
    getStateForAction(state, action, options) {
      const { type } = action;
      // "POP_TO" goes back to a screen in a stack. To go from a page back to a tab, switch to that tab.
      const step = type === 'POP_TO' ? { ...action, type: 'NAVIGATE' } : action;
      const reached = router.getStateForAction(state, step, options) as Tabs | null;
      if (!reached || reached.index === undefined || reached.index === state.index) return reached;
      if (isReturn(action)) return reached;

      const isBack = type === 'GO_BACK' || type === 'POP_TO';
      const isInPlace = type === 'REPLACE' || type === 'POP_TO';
      const opensPages = !isBack && isAtPages(reached);
      const leavesPages = (isBack || isInPlace) && isAtPages(state);
      const mustEmpty = leavesPages || (opensPages && busyPages === 0);

      const next = isInPlace ? replaceInHistory(reached, state) : reached;
      const fresh = mustEmpty ? withEmptyPagesStack(next) : next;
      return type === 'GO_BACK' ? fresh : padHistoryForBrowser(fresh, state, isInPlace);
    },
  };
}
