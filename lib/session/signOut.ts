import { mayGetThrough } from '@/lib/api/line';
import { singleFlight } from '@/lib/async';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { dialog } from '@/platform/dialog';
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

async function ask(title: string, message: string, stay: string, leave: string): Promise<boolean> {
  const answer = await dialog.ask(title, message, [
    { answer: 'stay', text: stay, style: 'cancel' },
    { answer: 'leave', text: leave, style: 'destructive' },
  ]);
  return answer === 'leave';
}

/**
 * Asks once, where something would be lost. To be called before anything that ends the session at the walker's wish,
 * with the question of a button that asks in any case.
 */
export async function maySignOut(askAnyway = async () => true): Promise<boolean> {
  const losses = await findLosses();
  if (losses.length === 0) return askAnyway();
  return ask('Sign out now?', losses.join('\n\n'), 'Stay Signed In', 'Sign Out');
}

/**
 * Leaves every screen behind without a question, once the service has done what ends the session. Where that ended it
 * there, too, nothing is left to tell the service, and no token to give.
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

/** The same for a button that stands where it may be pressed by mistake. */
export const logOut = singleFlight(async () => {
  const isMeant = await maySignOut(() => ask('Log Out', 'Are you sure?', 'Cancel', 'Log Out'));
  if (isMeant) await signOutHere(await readSessionToken());
});
