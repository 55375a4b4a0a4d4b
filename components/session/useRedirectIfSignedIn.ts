import { useFocusEffect } from 'expo-router';
import { useCallback, useState } from 'react';
import { sessionStore } from '@/lib/session/currentSession';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { navigation } from '@/platform/navigation';

/**
 * Sends a user who is already signed in on to where they were going. It checks again whenever the screen
 * comes to the front. Returns true until it is known that nobody is signed in.
 */
export function useRedirectIfSignedIn(returnRoute: string | null): boolean {
  const [isChecking, setChecking] = useState(() => sessionStore.getState().session !== null);
  useFocusEffect(
    useCallback(() => {
      let isCurrent = true;
      readSessionToken().then((token) => {
        if (!isCurrent) return;
        if (token) navigation.reset(returnRoute ?? '/(tabs)/');
        else setChecking(false);
      });
      return () => {
        isCurrent = false;
      };
    }, [returnRoute]),
  );
  return isChecking;
}
