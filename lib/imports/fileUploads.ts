import { createStore } from 'zustand/vanilla';
import { apiErrorMessage } from '@/lib/api/client';
import { asObject, asText } from '@/lib/api/read';
import { createRequestKeys, tryTwice } from '@/lib/api/requestKey';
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
import { rememberAccount } from '@/lib/session/accountForgotten';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { deleteTemporaryCacheFiles } from '@/lib/storage/temporaryFiles';
import { dialog } from '@/platform/dialog';
import { documents } from '@/platform/documents';
import type { PickedDocument } from '@/platform/documents.types';

const TIMEOUT_MS = 90_000;
const AT_ONCE = 2;

/** Goes on when its screen is left, and comes back to it. */
export const fileUploads = createStore(() => ({ isRunning: false }));

async function sendFile({
  uri,
  name,
  type = 'application/octet-stream',
}: PickedDocument): Promise<ActivityUploadResult> {
  try {
    const keys = createRequestKeys();
    const reply = asObject(
      await tryTwice(() => uploadFile('/gpx/upload', { uri, name, type }, keys, TIMEOUT_MS)),
    );
    // A refusal can come in a good reply.
    return reply.success === false
      ? { name, ok: false, error: asText(reply.error) ?? '' }
      : { name, ok: true };
  } catch (error) {
    return { name, ok: false, error: apiErrorMessage(error, 'Import failed.') };
  }
}

/** The files that may be sent, and why the others may not. */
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
  const isSameAccount = rememberAccount();
  const { accepted, refused } = await sortOut(picked);
  const results = [...refused];
  for (let at = 0; at < accepted.length; at += AT_ONCE) {
    results.push(...(await Promise.all(accepted.slice(at, at + AT_ONCE).map(sendFile))));
    // The next walker is to have neither the rest of the files nor the news of them.
    if (!isSameAccount()) return;
  }
  const isComplete = results.every(({ ok }) => ok);
  const title =
    accepted.length === 0 ? 'No supported files' : isComplete ? 'Import complete' : 'Import results';
  // What got no answer may have arrived all the same.
  if (accepted.length > 0) activityAdded.emit();
  await dialog.tell(title, formatActivityUploadSummary(results));
}

/** Lets the user choose activity files and makes activities of them. */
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
