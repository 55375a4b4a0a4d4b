import { mayGetThrough } from '@/lib/api/line';
import { singleFlight } from '@/lib/async';
import { confirm } from '@/lib/confirm';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { navigation } from '@/platform/navigation';
import { loadOfflineDownloads } from './accountServices';
import { sessionStore } from './currentSession';
import { clearAuthSession, isWalkBeingRecorded } from './session';

/** What the walker would be without until the next sign-in. */
async function findLosses(): Promise<string[]> {
  const losses: string[] = [];
  if (await isWalkBeingRecorded()) {
    losses.push(
      'Your activity is being recorded. Signing out interrupts it: the route so far stays on this phone until you sign in again.',
    );
  }
  const downloads = await loadOfflineDownloads().catch(() => null);
  if (!mayGetThrough() && downloads?.hasAreas()) {
    losses.push(
      'You have no signal, and can’t sign in again without it. Your saved maps are locked until then.',
    );
  }
  return losses;
}

/**
 * Asks the walker first when a sign-out would cost them something. Call it before anything that ends the session at
 * their wish. `askAnyway` is the question of a button that always asks: it is used when there is nothing to lose.
 */
export async function maySignOut(askAnyway = async () => true): Promise<boolean> {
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
 * Signs this phone out without a question, and closes every screen. The token is for telling the service; leave it out
 * when the service has ended the session itself.
 */
export async function signOutHere(token: string | null = null): Promise<void> {
  sessionStore.setState({ endedBy: 'walker' });
  await clearAuthSession(token);
  navigation.reset('/login');
}

/**
 * Ends the session, unless the walker would rather stay after all. Rejects when the phone couldn't forget it: nothing
 * changes then.
 */
export const signOut = singleFlight(async () => {
  if (await maySignOut()) await signOutHere(await readSessionToken());
});

const askToLogOut = () =>
  confirm({ title: 'Log Out', message: 'Are you sure?', yes: 'Log Out', isDestructive: true });

/** The same for a button that stands where it may be pressed by mistake. */
export const logOut = singleFlight(async () => {
  const isMeant = await maySignOut(askToLogOut);
  if (isMeant) await signOutHere(await readSessionToken());
});
