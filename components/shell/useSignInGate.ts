import { useGlobalSearchParams, usePathname } from 'expo-router';
import { useEffect, useState } from 'react';
import { tabAuthReturnRoute } from '@/lib/navigation/returnRoutes';
import { openSignIn } from '@/lib/navigation/signIn';
import { sessionStore } from '@/lib/session/currentSession';
import { resolveLiveRecordingRole } from '@/lib/session/liveRecordingRole';
import { readSessionToken, readStored } from '@/lib/storage/accountKeys';

/**
 * Sends a signed-out user to sign in, with the way back to where they were. True from the first time that a
 * session was found; later checks never take the tabs away while they run.
 */
export function useSignInGate(): boolean {
  const currentRoute = tabAuthReturnRoute(usePathname(), useGlobalSearchParams());
  // Pages opened from above the tabs have tabs of their own, which needn't ask again first.
  const [hasPassed, setPassed] = useState(() => sessionStore.getState().session != null);
  // Until the tabs are drawn the router forgets which of them was asked for.
  const [firstRoute] = useState(currentRoute);
  const returnTo = hasPassed ? currentRoute : firstRoute;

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
