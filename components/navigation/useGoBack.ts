import { useLocalSearchParams } from 'expo-router';
import { firstParam } from '@/lib/navigation/params';
import { navigation } from '@/platform/navigation';

/** Screens that a page can name in "from". Its back button leads to them, whatever was opened in between. */
const OPENERS = new Map([
  ['mytrails', '/mytrails'],
  ['profile', '/profile'],
]);

/** Goes back to the screen that the parameter "from" names, or else one step back. */
export function useGoBack() {
  const opener = OPENERS.get(firstParam(useLocalSearchParams().from));
  return () => (opener ? navigation.backTo(opener) : navigation.back('/mytrails'));
}
