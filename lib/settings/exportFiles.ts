import { files } from '@/platform/files';
import { share } from '@/platform/share';

/**
 * Copies of an account lie in the clear: the phone keeps the one that was handed to another app, and one more when this
 * app was closed half-way or had no share sheet.
 */
export async function removeAccountExports() {
  const names = await files.list(files.cache).catch(() => []);
  const exports = names.filter((name) => name.startsWith('scarrowden-account-data-'));
  const removals = [share.forgetFiles(), ...exports.map((name) => files.remove(files.cache + name))];
  await Promise.allSettled(removals);
}
