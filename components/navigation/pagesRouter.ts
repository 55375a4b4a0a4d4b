import {
  type NavigationAction,
  type Router,
  TabActions,
  type TabNavigationState,
} from 'expo-router/react-navigation';

/** The pages without a button in the tab bar lie in one stack, which is a tab of this name. */
export const PAGES = '(pages)';

/** For the tabs: to the pages as they are, whereas whoever opens a page names it. */
export const returnToPages = () => TabActions.jumpTo(PAGES);

const isReturn = ({ type, payload }: NavigationAction) =>
  type === 'JUMP_TO' && payload !== undefined && !('params' in payload && payload.params);

type Tabs = TabNavigationState<Record<string, object | undefined>>;

let pagesAtWork = 0;

/** Until the returned operation is called, what is opened from a tab lies above the pages that are there. */
export function keepPages(): () => void {
  pagesAtWork += 1;
  return () => {
    pagesAtWork -= 1;
  };
}

let lastKey = 0;

/** Another key makes another stack, of which the old one's pages know nothing. */
function withFreshPages<State extends Partial<Tabs>>(tabs: State): State {
  const old = tabs.routes?.find(({ name }) => name === PAGES);
  if (!old) return tabs;
  lastKey += 1;
  const key = `${PAGES}-${lastKey}`;
  const { name, params } = old;
  return {
    ...tabs,
    routes: tabs.routes!.map((route) => (route === old ? { name, params, key } : route)),
    history: tabs.history?.map((entry) => (entry.key === old.key ? { ...entry, key } : entry)),
  };
}

/**
 * Tabs keep what was open in them. Pages mustn't: a hill opened from the feed would have last week's hill behind it,
 * and a form left by Back would come back with its old text. So the stack of pages starts afresh whenever something
 * opens a page from outside, and is gone once Back has left it or a tab has taken its place. A tab button leaves it as
 * it is: Back leads there, and so does `returnToPages`.
 */
export function startPagesAfresh<Action extends NavigationAction>(
  router: Router<Tabs, Action>,
): Partial<Router<Tabs, Action>> {
  return {
    getStateForAction(state, action, options) {
      // Stacks go back down to a screen; from a page down to a tab, that is a step to the tab.
      const step = action.type === 'POP_TO' ? { ...action, type: 'NAVIGATE' } : action;
      const next = router.getStateForAction(state, step, options) as Tabs | null;
      if (!next || next.index === undefined || next.index === state.index) return next;
      if (isReturn(action)) return next;
      const isBack = action.type === 'GO_BACK' || action.type === 'POP_TO';
      const isOpened = !isBack && next.routes[next.index]?.name === PAGES;
      const isLeft = (isBack || action.type === 'REPLACE') && state.routes[state.index]?.name === PAGES;
      if ((!isOpened && !isLeft) || (isOpened && pagesAtWork > 0)) return next;
      const fresh = withFreshPages(next);
      if (!isLeft || action.type === 'GO_BACK') return fresh;
      const isPages = new Set(fresh.routes.filter(({ name }) => name === PAGES).map(({ key }) => key));
      return { ...fresh, history: fresh.history.filter(({ key }) => !isPages.has(key)) };
    },
  };
}
