import { createStore } from 'zustand/vanilla';
import { apiErrorMessage } from '@/lib/api/client';
import { createIdempotencyKeys, retryOnce } from '@/lib/api/idempotencyKeys';
import { asObject, asText } from '@/lib/api/read';
import { activityAdded } from '@/lib/changes/activityEdits';
import {
  ACTIVITY_UPLOAD_MIME_TYPES,
  type ActivityUploadResult,
  activityUploadIsTooLarge,
  formatActivityUploadSummary,
  isSupportedActivityUploadName,
  MAX_ACTIVITY_UPLOAD_FILES,
} from '@/lib/files/limits';
import { uploadFile } from '@/lib/files/upload';
import { createAccountCheck } from '@/lib/session/onAccountChange';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { deleteTemporaryCacheFiles } from '@/lib/storage/temporaryFiles';
import { dialog } from '@/platform/dialog';
import { documents } from '@/platform/documents';
import type { PickedDocument } from '@/platform/documents.types';

const TIMEOUT_MS = 90_000;
const AT_ONCE = 2;

/** Lives outside the screen, because an upload continues when the user leaves it. */
export const fileUploads = createStore(() => ({ isRunning: false }));

async function sendFile({
  uri,
  name,
  type = 'application/octet-stream',
}: PickedDocument): Promise<ActivityUploadResult> {
  try {
    const keys = createIdempotencyKeys();
    const reply = asObject(
      await retryOnce(() => uploadFile('/gpx/upload', { uri, name, type }, keys, TIMEOUT_MS)),
    );
    // The service can refuse a file in a reply with status 200.
    return reply.success === false
      ? { name, ok: false, error: asText(reply.error) ?? '' }
      : { name, ok: true };
  } catch (error) {
    return { name, ok: false, error: apiErrorMessage(error, 'Import failed.') };
  }
}

/** Separates the files that can be sent from those that can't, and says why. */
async function sortOut(picked: readonly PickedDocument[]) {
  const [unsupported, tooLarge, beyond]: ActivityUploadResult[][] = [[], [], []];
  const accepted: PickedDocument[] = [];
  for (const [at, file] of picked.entries()) {
    const refuse = (list: ActivityUploadResult[] | undefined, error: string) =>
      list?.push({ name: file.name, ok: false, error });
    if (at >= MAX_ACTIVITY_UPLOAD_FILES) {
      refuse(beyond, `Choose no more than ${MAX_ACTIVITY_UPLOAD_FILES} files at a time.`);
    } else if (!isSupportedActivityUploadName(file.name)) {
      refuse(unsupported, 'Unsupported type. Choose a GPX, FIT, TCX, or ZIP file.');
    } else if (await activityUploadIsTooLarge(file.uri, file.size)) {
      refuse(tooLarge, 'File is too large. Choose a file that is 50 MB or smaller.');
    } else accepted.push(file);
  }
  return { accepted, refused: [unsupported, tooLarge, beyond].flatMap((list) => list ?? []) };
}

async function uploadAll(picked: readonly PickedDocument[]) {
  const isSameAccount = createAccountCheck();
  const { accepted, refused } = await sortOut(picked);
  const results = [...refused];
  for (let at = 0; at < accepted.length; at += AT_ONCE) {
    results.push(...(await Promise.all(accepted.slice(at, at + AT_ONCE).map(sendFile))));
    // After a change of account, neither the remaining files nor the summary belong to the new user.
    if (!isSameAccount()) return;
  }
  const isComplete = results.every(({ ok }) => ok);
  const title =
    accepted.length === 0 ? 'No supported files' : isComplete ? 'Import complete' : 'Import results';
  // Even a file whose upload got no answer may have arrived.
  if (accepted.length > 0) activityAdded.emit();
  await dialog.tell(title, formatActivityUploadSummary(results));
}

/** Lets the user pick activity files, and uploads them as new activities. */
export async function handleUpload(): Promise<void> {
  if (fileUploads.getState().isRunning) return;
  fileUploads.setState({ isRunning: true });
  let picked: PickedDocument[] = [];
  try {
    if (!(await readSessionToken())) {
      return await dialog.tell('Sign in required', 'Please sign in again before importing activities.');
    }
    picked = await documents.pick({ types: ACTIVITY_UPLOAD_MIME_TYPES, several: true });
    if (picked.length > 0) await uploadAll(picked);
  } catch (error) {
    await dialog.tell('Import error', apiErrorMessage(error, 'Could not pick files.'));
  } finally {
    fileUploads.setState({ isRunning: false });
    await deleteTemporaryCacheFiles(picked.map(({ uri }) => uri));
  }
}
