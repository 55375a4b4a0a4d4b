import { useNavigation } from 'expo-router';
import { usePreventRemove } from 'expo-router/react-navigation';
import { useRef } from 'react';
import { sessionStore } from '@/lib/session/currentSession';
import { navigation as router } from '@/platform/navigation';
import { useHeldPage } from '@/platform/pageClose';
import { returnToPages } from './pagesRouter';

interface Options {
  /** Also when the service has ended the session: a long text can then still be copied. */
  asksWhenSessionEnds?: boolean;
}

/**
 * Asks before the screen is left while it holds something unsaved. The question may wait as long as it needs, for a
 * submission to end for example: the way out is taken once it says yes. A sign-out by hand is never held up.
 */
export function useLeaveGuard(
  isHeld: boolean,
  ask: () => Promise<boolean>,
  { asksWhenSessionEnds = false }: Options = {},
) {
  const navigation = useNavigation();
  const isAsking = useRef(false);
  useHeldPage(isHeld);
  usePreventRemove(isHeld, async ({ data }) => {
    const { session, endedBy } = sessionStore.getState();
    const mayPass = session === null && (endedBy === 'walker' || !asksWhenSessionEnds);
    if (!mayPass) {
      if (isAsking.current) return;
      isAsking.current = true;
      const wasInFront = navigation.isFocused();
      const isLeaving = await ask().finally(() => {
        isAsking.current = false;
      });
      // Whoever has gone on to another screen meanwhile stays there.
      if (wasInFront && !navigation.isFocused()) return;
      if (!isLeaving) {
        // The question came up in another tab: what is to be kept shows itself.
        if (!navigation.isFocused()) navigation.getParent()?.dispatch(returnToPages());
        return;
      }
    }
    // Without a source the screen would name itself, and a replacement of what stands around it would find nothing there.
    navigation.dispatch({ source: undefined, ...data.action });
    // Whoever stayed on when the session ended finds nothing anywhere else.
    const { name } = { name: '', ...data.action.payload };
    if (session === null && name !== 'login') router.reset('/login');
  });
}
