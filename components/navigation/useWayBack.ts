import { useLocalSearchParams } from 'expo-router';
import { firstParam } from '@/lib/navigation/params';
import { navigation } from '@/platform/navigation';

/** Screens that open pages which lead back to them by name, whatever was opened in between. */
const OPENERS = new Map([
  ['mytrails', '/mytrails'],
  ['profile', '/profile'],
]);

/** Back to the screen that the route names in "from"; one step back where it names none. */
export function useWayBack() {
  const opener = OPENERS.get(firstParam(useLocalSearchParams().from));
  return () => (opener ? navigation.backTo(opener) : navigation.back('/mytrails'));
}
