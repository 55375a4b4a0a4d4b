import { arrivingLinkRoute } from '@/lib/navigation/launch';
import { authSession } from '@/platform/authSession';
import { navigation } from '@/platform/navigation';

/** Every link that the phone hands to the app comes through here before the router sees it. */
export async function redirectSystemPath({ path, initial }: { path: string; initial: boolean }) {
  if (await authSession.passOn(path)) return null;
  const route = arrivingLinkRoute(path, initial);
  if (initial || !route) return route;
  // The router would go back down to a page of the same kind, and drop what lies above without a question.
  navigation.push(route);
  return null;
}
