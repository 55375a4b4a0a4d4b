import { createStore } from 'zustand/vanilla';
import { readStored } from '@/lib/storage/accountKeys';
import { secureStore } from '@/platform/secureStore';
import type { UserRole } from './liveRecordingRole';
import { forgetAccount } from './onAccountChange';

export interface Session {
  token: string;
  userId: string;
  name: string | null;
  image: string | null;
  role: UserRole;
}

interface Known {
  /** Null when signed out. Undefined while unknown, for example if the phone can't read its secure store. */
  session: Session | null | undefined;
  /** Who ended the last session. If it was the service, forms can ask before they close and lose a text. */
  endedBy: 'walker' | 'service' | null;
}

export const sessionStore = createStore<Known>(() => ({ session: undefined, endedBy: null }));

let newest = 0;

/** Reads the stored session again. Call this after every change to its keys. */
export async function refreshSession(): Promise<Session | null | undefined> {
  newest += 1;
  const run = newest;
  const session = await readSession();
  const known = sessionStore.getState().session;
  if (run !== newest || session === undefined) return known;
  if (JSON.stringify(session) !== JSON.stringify(known)) sessionStore.setState({ session });
  if (known && known.token !== session?.token) forgetAccount();
  return session;
}

async function readSession(): Promise<Session | null | undefined> {
  const token = await secureStore.get('api_token').catch(() => undefined);
  if (!token) return token === undefined ? undefined : null;
  const [userId, name, image, role] = await Promise.all(
    ['user_id', 'user_name', 'user_image', 'user_role'].map(readStored),
  );
  if (!userId) return undefined;
  return {
    token,
    userId,
    name: name || null,
    image: image || null,
    role: role === 'admin' ? 'admin' : 'user',
  };
}

/** Who is signed in, for code outside of components. */
export const currentSession = async (): Promise<Session | null | undefined> =>
  sessionStore.getState().session ?? refreshSession();
