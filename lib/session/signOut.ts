import { isServiceReachable } from '@/lib/api/connection';
import { singleFlight } from '@/lib/async';
import { confirm } from '@/lib/confirm';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { navigation } from '@/platform/navigation';
import { loadOfflineDownloads } from './accountServices';
import { sessionStore } from './currentSession';
import { clearAuthSession, isWalkBeingRecorded } from './session';

/** Messages about what the user would lose until the next sign-in. */
async function findLosses(): Promise<string[]> {
  const losses: string[] = [];
  if (await isWalkBeingRecorded()) {
    losses.push(
      'You are recording an activity. Signing out interrupts it, but the route so far stays on this phone until you sign in again.',
    );
  }
  const downloads = await loadOfflineDownloads().catch(() => null);
  if (!isServiceReachable() && downloads?.hasAreas()) {
    losses.push(
      'You have no signal, so you can’t sign in again until it returns. Until then, your saved maps are locked.',
    );
  }
  return losses;
}

/**
 * Asks the user to confirm if signing out would cost them something. Call this before anything that ends the
 * session at their wish. `askAnyway` is for a button that always asks: it is used if there is nothing to
 * lose.
 */
export async function confirmSignOut(askAnyway = async () => true): Promise<boolean> {
  const losses = await findLosses();
  if (losses.length === 0) return askAnyway();
  return confirm({
    title: 'Sign out now?',
    message: losses.join('\n\n'),
    yes: 'Sign Out',
    no: 'Stay Signed In',
    isDestructive: true,
  });
}

/**
 * Signs this phone out without a question, and closes every screen. With the token, the service is told, too.
 * Leave it out if the service has already ended the session itself.
 */
export async function signOutWithoutAsking(token: string | null = null): Promise<void> {
  sessionStore.setState({ endedBy: 'walker' });
  await clearAuthSession(token);
  navigation.reset('/login');
}

/**
 * Signs out, and asks first if that would cost the user something. Rejects if the phone can't delete the
 * session: the user is then still signed in.
 */
export const signOut = singleFlight(async () => {
  if (await confirmSignOut()) await signOutWithoutAsking(await readSessionToken());
});

const askToLogOut = () =>
  confirm({ title: 'Log Out', message: 'Are you sure?', yes: 'Log Out', isDestructive: true });

/** Like `signOut`, but always asks, for a button that is easily pressed by mistake. */
export const signOutAfterAsking = singleFlight(async () => {
  const isMeant = await confirmSignOut(askToLogOut);
  if (isMeant) await signOutWithoutAsking(await readSessionToken());
});
