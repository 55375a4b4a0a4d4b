import { files } from '@/platform/files';

/** Copies of an account lie in the clear: an app that was closed half-way, or a phone without a share sheet, keeps one. */
export async function removeAccountExports() {
  const names = await files.list(files.cache).catch(() => []);
  const exports = names.filter((name) => name.startsWith('scarrowden-account-data-'));
  await Promise.all(exports.map((name) => files.remove(files.cache + name).catch(() => {})));
}
