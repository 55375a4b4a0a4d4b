import { useGlobalSearchParams, usePathname } from 'expo-router';
import { useRoute } from 'expo-router/react-navigation';
import { useEffect, useState } from 'react';
import type { RouteParams } from '@/lib/navigation/params';
import { tabAuthReturnRoute } from '@/lib/navigation/returnRoutes';
import { openSignIn } from '@/lib/navigation/signIn';
import { sessionStore } from '@/lib/session/currentSession';
import { resolveLiveRecordingRole } from '@/lib/session/liveRecordingRole';
import { readSessionToken, readStored } from '@/lib/storage/accountKeys';

/** Until the tabs are drawn, what their page is to show stands deep in their own parameters. */
function useWaitingParams(): RouteParams {
  let params = useRoute().params as { params?: object } | undefined;
  while (params?.params) params = params.params;
  return params as RouteParams;
}

/**
 * Sends a signed-out user to sign in, with the way back to where they were. True from the first time that a
 * session was found; later checks never take the tabs away while they run.
 */
export function useSignInGate(): boolean {
  const [path, params, waiting] = [usePathname(), useGlobalSearchParams(), useWaitingParams()];
  // Pages opened from above the tabs have tabs of their own, which needn't ask again first.
  const [hasPassed, setPassed] = useState(() => sessionStore.getState().session != null);
  // Until the tabs are drawn the router forgets which of them was asked for.
  const [firstRoute] = useState(() => tabAuthReturnRoute(path, { ...waiting, ...params }));
  const returnTo = hasPassed ? tabAuthReturnRoute(path, params) : firstRoute;

  useEffect(() => {
    let isCurrent = true;
    Promise.all([readSessionToken(), readStored('user_role')]).then(([token, role]) => {
      if (!isCurrent) return;
      if (token) {
        setPassed(true);
        void resolveLiveRecordingRole(token, role);
      } else {
        openSignIn(returnTo);
      }
    });
    return () => {
      isCurrent = false;
    };
  }, [returnTo]);

  return hasPassed;
}
