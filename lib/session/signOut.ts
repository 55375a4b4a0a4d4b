import { singleFlight } from '@/lib/async';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { navigation } from '@/platform/navigation';
import { sessionStore } from './currentSession';
import { clearAuthSession } from './session';

const leave = singleFlight(async (token: string | null) => {
  sessionStore.setState({ endedBy: 'walker' });
  await clearAuthSession(token);
  navigation.reset('/login');
});

/** Ends the session and leaves every screen behind. Rejects when the phone couldn't forget it: nothing changes then. */
export const signOut = async () => leave(await readSessionToken());

/** The same once the service has ended the session itself: there is nothing left to tell it. */
export const signOutHere = () => leave(null);
