import { arrivingLinkRoute } from '@/lib/navigation/launch';
import { authSession } from '@/platform/authSession';

/** Every link that the phone hands to the app comes through here before the router sees it. */
export async function redirectSystemPath({ path, initial }: { path: string; initial: boolean }) {
  return (await authSession.passOn(path)) ? null : arrivingLinkRoute(path, initial);
}
