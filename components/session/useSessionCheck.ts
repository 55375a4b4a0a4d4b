import { useFocusEffect } from 'expo-router';
import { useCallback, useState } from 'react';
import { sessionStore } from '@/lib/session/currentSession';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { navigation } from '@/platform/navigation';

/**
 * Sends a walker who is signed in already on to where they were going, also one who comes back to the screen from
 * inside the app. True until it is known that nobody is signed in.
 */
export function useSessionCheck(returnRoute: string | null): boolean {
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
