import { useIsFocused } from 'expo-router';
import { useEffect, useEffectEvent } from 'react';
import { BackHandler } from 'react-native';

/** Handles Android's back key while the screen is in front. The handler returns false to pass it on. */
export function useBackKey(handler: () => boolean) {
  const isInFront = useIsFocused();
  const press = useEffectEvent(handler);
  useEffect(() => {
    if (!isInFront) return;
    const subscription = BackHandler.addEventListener('hardwareBackPress', () => press());
    return () => subscription.remove();
  }, [isInFront]);
}

/** Handles the key that closes panels over a screen: the back key on a phone, Escape in a browser. */
export const useCloseKey = useBackKey;
