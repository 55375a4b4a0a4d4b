import { singleFlight } from '@/lib/async';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { navigation } from '@/platform/navigation';
import { sessionStore } from './currentSession';
import { clearAuthSession } from './session';

/** Ends the session and leaves every screen behind. Rejects when the phone couldn't forget it: nothing changes then. */
export const signOut = singleFlight(async () => {
  sessionStore.setState({ endedBy: 'walker' });
  await clearAuthSession(await readSessionToken());
  navigation.reset('/login');
});
