import { singleFlight } from '@/lib/async';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { dialog } from '@/platform/dialog';
import { navigation } from '@/platform/navigation';
import { network } from '@/platform/network';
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
  if (!network.isOnline() && downloads?.hasAreas()) {
    losses.push(
      'You have no signal, and can’t sign in again without it. Your saved maps are locked until then.',
    );
  }
  return losses;
}

/** Asks, where something would be lost. To be called before anything that ends the session at the walker's wish. */
export async function maySignOut(): Promise<boolean> {
  const losses = await findLosses();
  if (losses.length === 0) return true;
  const answer = await dialog.ask('Sign out now?', losses.join('\n\n'), [
    { answer: 'stay', text: 'Stay Signed In', style: 'cancel' },
    { answer: 'leave', text: 'Sign Out', style: 'destructive' },
  ]);
  return answer === 'leave';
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
