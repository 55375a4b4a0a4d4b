import { ApiError } from '@/lib/api/client';
import { downloadAsUser } from '@/lib/files/download';
import { endRefusedSession } from '@/lib/session/session';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { dialog } from '@/platform/dialog';
import { files } from '@/platform/files';
import { share } from '@/platform/share';

const MAX_MS = 300_000;

/** Gives the user a copy of all the data that the service holds about them. */
export async function exportAccount() {
  const token = await readSessionToken();
  if (!token) return;
  if (!files.cache) throw new Error('No cache directory is available');
  const day = new Date().toISOString().slice(0, 10);
  const file = `${files.cache}scarrowden-account-data-${day}.json`;
  await files.remove(file);
  let isLeftForUser = false;
  try {
    const { status } = await downloadAsUser('/account/export', file, MAX_MS);
    if (status === 401) {
      await endRefusedSession(token);
      // While a walk is being recorded, the session is kept, and the user sees an error instead.
      if ((await readSessionToken()) !== token) return;
      throw new ApiError('Your session has expired. Please sign in again.', 401);
    }
    if (status < 200 || status > 299) throw new Error(`Account export returned ${status}`);
    if (await share.canShareFiles()) {
      await share.file(file, { type: 'application/json', title: 'Save your Scarrowden data' });
    } else {
      isLeftForUser = true;
      await dialog.tell('Export ready', `Your account export was saved to ${file}`);
    }
  } finally {
    if (!isLeftForUser) await files.remove(file).catch(() => {});
  }
}
