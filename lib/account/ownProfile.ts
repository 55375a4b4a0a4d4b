import { refreshSession } from '@/lib/session/currentSession';
import { secureStore } from '@/platform/secureStore';
import { type AccountSummary, loadAccountSummary } from './summary';

/** The summary, from which the phone also learns the user's newest address and role. */
export async function loadProfileSummary(signal: AbortSignal): Promise<AccountSummary> {
  const summary = await loadAccountSummary(signal);
  const { email, isAdmin } = summary.profile;
  const known = [secureStore.set('user_role', isAdmin ? 'admin' : 'user')];
  if (email) known.push(secureStore.set('user_email', email));
  void Promise.allSettled(known).then(refreshSession);
  return summary;
}
