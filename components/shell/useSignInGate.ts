import { useGlobalSearchParams, useNavigation, usePathname } from 'expo-router';
import { useRoute } from 'expo-router/react-navigation';
import { useEffect, useState } from 'react';
import type { RouteParams } from '@/lib/navigation/params';
import { signInRoute, tabAuthReturnRoute } from '@/lib/navigation/returnRoutes';
import { openSignIn } from '@/lib/navigation/signIn';
import { sessionStore } from '@/lib/session/currentSession';
import { resolveLiveRecordingRole } from '@/lib/session/liveRecordingRole';
import { readSessionToken, readStored } from '@/lib/storage/accountKeys';
import { navigation } from '@/platform/navigation';

/** The requested page's parameters. They are nested in those of the tabs until the tabs are rendered. */
function useWaitingParams(): RouteParams {
  let params = useRoute().params as { params?: object } | undefined;
  while (params?.params) params = params.params;
  return params as RouteParams;
}

/**
 * Sends a signed-out user to the sign-in screen, which leads back here. Returns true once a session has been
 * found, and stays true, so that later checks never hide the tabs.
 */
export function useSignInGate(): boolean {
  const [path, params, waiting] = [usePathname(), useGlobalSearchParams(), useWaitingParams()];
  // A second tab layout, on top of other screens, doesn't have to wait for the check again.
  const [hasPassed, setPassed] = useState(() => sessionStore.getState().session != null);
  // Keep the first route: the router forgets the requested tab until the tabs are rendered.
  const [firstRoute] = useState(() => tabAuthReturnRoute(path, { ...waiting, ...params }));
  const returnTo = hasPassed ? tabAuthReturnRoute(path, params) : firstRoute;
  const screen = useNavigation();

  useEffect(() => {
    let isCurrent = true;
    Promise.all([readSessionToken(), readStored('user_role')]).then(([token, role]) => {
      if (!isCurrent) return;
      if (token) {
        setPassed(true);
        void resolveLiveRecordingRole(token, role);
      } else if (screen.getState()?.routes.at(-2)?.name === 'activity') {
        // Visitors can open a shared activity. Back must lead to it again.
        navigation.replace(signInRoute(returnTo));
      } else {
        openSignIn(returnTo);
      }
    });
    return () => {
      isCurrent = false;
    };
  }, [returnTo, screen]);

  return hasPassed;
}
