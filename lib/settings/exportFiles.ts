import { files } from '@/platform/files';
import { share } from '@/platform/share';

/**
 * Deletes exported copies of the account's data, because they aren't encrypted. The phone keeps the copy that
 * was shared with another app. There is one more if this app was closed during an export, or if the phone
 * can't share files.
 */
export async function removeAccountExports() {
  const names = await files.list(files.cache).catch(() => []);
  const exports = names.filter((name) => name.startsWith('scarrowden-account-data-'));
  const removals = [share.forgetFiles(), ...exports.map((name) => files.remove(files.cache + name))];
  await Promise.allSettled(removals);
}
