import { webApi } from '@/lib/api/address';
import { apiRequest } from '@/lib/api/client';
import { asObject, type JsonObject } from '@/lib/api/read';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { secureStore } from '@/platform/secureStore';

export type UserRole = 'admin' | 'user';

export const LIVE_RECORDING_UNAVAILABLE_TITLE = 'Live recording unavailable';
export const LIVE_RECORDING_UNAVAILABLE_MESSAGE =
  'Scarrowden could not confirm your signed-in account. Check your connection and try again; your saved routes and completed uploads remain available.';
export const LIVE_RECORDING_IN_PROGRESS_TITLE = 'Finish your current activity first';
export const LIVE_RECORDING_IN_PROGRESS_MESSAGE =
  'Scarrowden already has an unfinished activity. Return to it before starting another route so none of your progress is replaced.';

/** With `override`, the role doesn't matter, so that a user can always return to an unfinished recording. */
export const canUseLiveRecording = (role: string | null | undefined, override = false): boolean =>
  override || role === 'admin' || role === 'user';

/** Whether a recording runs, or a stopped one waits to be saved or discarded. */
export const hasRecoverableLiveRecordingSession = (store: {
  readonly isRecording: boolean;
  readonly stoppedElapsedSecs: number | null;
  readonly points: readonly unknown[];
}): boolean => store.isRecording || (store.stoppedElapsedSecs !== null && store.points.length >= 2);

const ROLE_LIFE_MS = 5 * 60_000;

let known: { token: string; role: Promise<UserRole>; askedAt: number } | null = null;

/** The role according to the service, or the fallback. Asks at most once in five minutes. Never rejects. */
export function resolveLiveRecordingRole(
  token: string,
  fallbackRole: string | null | undefined,
): Promise<UserRole> {
  const now = Date.now();
  if (known?.token !== token || now - known.askedAt >= ROLE_LIFE_MS) {
    const fallback = fallbackRole === 'admin' ? 'admin' : 'user';
    known = {
      token,
      role: fetchRole(token).then(
        (role) => role ?? fallback,
        () => fallback,
      ),
      askedAt: now,
    };
  }
  return known.role;
}

async function fetchRole(token: string): Promise<UserRole | null> {
  const isAdmin =
    (await readFlag(token, webApi('/session/admin-status'), (reply) => reply.isAdmin)) ??
    (await readFlag(token, '/account/summary', (reply) => asObject(reply.profile).isAdmin));
  if (isAdmin === null) return null;
  const role = isAdmin ? 'admin' : 'user';
  // A late reply mustn't give the next account this one's role.
  if ((await readSessionToken()) === token) await secureStore.set('user_role', role).catch(() => {});
  return role;
}

async function readFlag(
  token: string,
  path: string,
  select: (reply: JsonObject) => unknown,
): Promise<boolean | null> {
  const reply = await apiRequest(path, {
    token,
    timeoutMs: 4000,
    redirectOnUnauthorized: false,
    throwOnHttpError: false,
  });
  const flag = reply.ok ? select(asObject(await reply.json())) : null;
  return typeof flag === 'boolean' ? flag : null;
}
