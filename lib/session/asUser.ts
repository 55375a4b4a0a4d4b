import { ApiError, type ApiRequestOptions, apiRequest } from '@/lib/api/client';
import { readSessionToken } from '@/lib/storage/accountKeys';

/**
 * A request of whoever is signed in, as decoded JSON. Rejects without a session, and when the account has changed
 * before the answer came: what it says is then about somebody else.
 */
export async function askAsUser(path: string, options: ApiRequestOptions = {}): Promise<unknown> {
  const token = await readSessionToken();
  if (!token) throw new ApiError('Please sign in again.', 401);
  const reply = await apiRequest(path, { ...options, token });
  if ((await readSessionToken()) !== token) throw new ApiError('The request was cancelled.');
  return reply.json();
}
