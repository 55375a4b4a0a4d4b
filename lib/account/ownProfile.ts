import { refreshSession } from '@/lib/session/currentSession';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { secureStore } from '@/platform/secureStore';
import { type AccountSummary, loadAccountSummary } from './summary';

/** The summary, from which the phone also learns the user's newest address and role. */
export async function loadOwnProfile(signal: AbortSignal): Promise<AccountSummary> {
  const token = await readSessionToken();
  const summary = await loadAccountSummary(signal);
  const { email, isAdmin } = summary.profile;
  // A late reply mustn't give the next account this one's role.
  if ((await readSessionToken()) !== token) return summary;
  const known = [secureStore.set('user_role', isAdmin ? 'admin' : 'user')];
  if (email) known.push(secureStore.set('user_email', email));
  void Promise.allSettled(known).then(refreshSession);
  return summary;
}
