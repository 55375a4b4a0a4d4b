import { useNavigation } from 'expo-router';
import { usePreventRemove } from 'expo-router/react-navigation';
import { sessionStore } from '@/lib/session/currentSession';
import { navigation as router } from '@/platform/navigation';
import { useConfirmPageClose } from '@/platform/pageClose';
import { returnToPages } from './pagesRouter';

interface Options {
  /**
   * For a text that outlives the screen: asks when the user closes the screen itself, but not when another page takes
   * its place.
   */
  asksOnlyInFront?: boolean;
  /** Also asks when the service has ended the session, so that the user can still copy a long text. */
  asksWhenSessionEnds?: boolean;
}

/** The screens whose question is open. A screen with two unsaved forms asks only once. */
const asking = new WeakSet<object>();

/**
 * Asks before the user leaves a screen with something unsaved. `ask` may take its time, for example until an
 * upload has finished: the user leaves once it resolves to true. A sign-out by the user is never held up.
 */
export function useLeaveGuard(
  isHeld: boolean,
  ask: () => Promise<boolean>,
  { asksOnlyInFront = false, asksWhenSessionEnds = false }: Options = {},
) {
  const navigation = useNavigation();
  useConfirmPageClose(isHeld);
  usePreventRemove(isHeld, async ({ data }) => {
    const { session, endedBy } = sessionStore.getState();
    const mayPass = session
      ? asksOnlyInFront && !navigation.isFocused()
      : endedBy === 'walker' || !asksWhenSessionEnds;
    if (!mayPass) {
      if (asking.has(navigation)) return;
      asking.add(navigation);
      const wasInFront = navigation.isFocused();
      const isLeaving = await ask().finally(() => asking.delete(navigation));
      // If the user has gone on to another screen in the meantime, stay there.
      if (wasInFront && !navigation.isFocused()) return;
      if (!isLeaving) {
        // The question came up over another tab. Show the page that is to be kept.
        if (!navigation.isFocused()) navigation.getParent()?.dispatch(returnToPages());
        return;
      }
    }
    // With this screen as its source, an action that replaces the screens around it would find nothing to replace.
    navigation.dispatch({ source: undefined, ...data.action });
    // Without a session, the sign-in is the only screen that works.
    const { name } = { name: '', ...data.action.payload };
    if (session === null && name !== 'login') router.reset('/login');
  });
}
