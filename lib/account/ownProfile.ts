import { refreshSession } from '@/lib/session/currentSession';
import { secureStore } from '@/platform/secureStore';
import { type AccountSummary, loadAccountSummary } from './summary';

/** Loads the summary, and stores the user's current e-mail address and role on the phone. */
export async function loadProfileSummary(signal: AbortSignal): Promise<AccountSummary> {
  const summary = await loadAccountSummary(signal);
  const { email, isAdmin } = summary.profile;
  const known = [secureStore.set('user_role', isAdmin ? 'admin' : 'user')];
  if (email) known.push(secureStore.set('user_email', email));
  void Promise.allSettled(known).then(refreshSession);
  return summary;
}
