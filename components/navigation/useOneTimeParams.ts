import { useLocalSearchParams, useNavigation } from 'expo-router';
import { CommonActions } from 'expo-router/react-navigation';
import { useEffect, useEffectEvent } from 'react';
import { firstParam } from '@/lib/navigation/params';

/**
 * For route parameters that should work only once, such as "open this chat". They are removed from the route
 * as they are read. Otherwise they would work again at every return to the screen. A missing one is "".
 */
export function useOneTimeParams<Name extends string>(
  names: readonly Name[],
  take: (message: Record<Name, string>) => void,
) {
  const params = useLocalSearchParams();
  const navigation = useNavigation();
  const message = Object.fromEntries(names.map((name) => [name, firstParam(params[name])]));
  const text = JSON.stringify(message);
  const hand = useEffectEvent((received: string) => take(JSON.parse(received)));
  const isEmpty = names.every((name) => !message[name]);
  useEffect(() => {
    if (isEmpty) return;
    hand(text);
    const taken = Object.fromEntries(Object.keys(JSON.parse(text)).map((name) => [name, undefined]));
    navigation.dispatch(CommonActions.setParams(taken));
  }, [isEmpty, text, navigation]);
}
