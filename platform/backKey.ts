import { useIsFocused } from 'expo-router';
import { useEffect, useEffectEvent } from 'react';
import { BackHandler } from 'react-native';

/** Android's back key while the screen is in front. The handler says whether it has dealt with it. */
export function useBackKey(handler: () => boolean) {
  const isInFront = useIsFocused();
  const press = useEffectEvent(handler);
  useEffect(() => {
    if (!isInFront) return;
    const subscription = BackHandler.addEventListener('hardwareBackPress', () => press());
    return () => subscription.remove();
  }, [isInFront]);
}

/** The key that closes what lies over a screen. */
export const useCloseKey = useBackKey;
