import { createStore } from 'zustand/vanilla';
import { getActivitiesPrivateByDefault } from '@/lib/account/privacyDefault';
import { nextTryText, pendingPhotosOf, uploadPendingPhotos } from '@/lib/activities/pendingPhotos';
import { uploadPickedMedia } from '@/lib/activities/pickedMedia';
import { ApiError, apiErrorMessage, jsonBody } from '@/lib/api/client';
import { requestCancelled } from '@/lib/api/errors';
import { createIdempotencyKeys } from '@/lib/api/idempotencyKeys';
import { asObject, asText, readCount, readPositiveId } from '@/lib/api/read';
import { activityAdded } from '@/lib/changes/activityEdits';
import { confirm } from '@/lib/confirm';
import {
  isSupportedActivityUploadName,
  MAX_ACTIVITY_MEDIA_BATCH,
  MAX_ACTIVITY_MEDIA_BYTES,
  MAX_ACTIVITY_UPLOAD_BYTES,
} from '@/lib/files/limits';
import { createPickedFiles, type PickedFile } from '@/lib/files/pickedFiles';
import { requestAsUser } from '@/lib/session/asUser';
import { createAccountCheck } from '@/lib/session/onAccountChange';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { countWithNoun } from '@/lib/ui/format';
import { dialog } from '@/platform/dialog';
import { type JournalEntry, journalBody, newEntry, titleOfFile, uploadForm } from './journalEntry';

const UPLOAD_TIMEOUT_MS = 120_000;
const NOT_SAVED = 'Could not save this upload. Please try again.';

interface JournalFormState {
  entry: JournalEntry;
  /** Whether new activities of this account are private by default. Null until it is known. */
  accountPrivacy: boolean | null;
  isSaving: boolean;
  /** The service has the entry, so closing the form loses nothing. */
  isSaved: boolean;
}

interface Saved {
  id: number;
  /** How many hills were added to the Summit Log. */
  summits: number;
}

/** The state of an open form for a day out: an upload or a journal entry. */
export function createJournalForm() {
  const store = createStore<JournalFormState>(() => ({
    entry: newEntry(),
    accountPrivacy: null,
    isSaving: false,
    isSaved: false,
  }));
  const file = createPickedFiles({
    max: 1,
    maxBytes: MAX_ACTIVITY_UPLOAD_BYTES,
    accepts: ({ name }) => isSupportedActivityUploadName(name),
  });
  const photos = createPickedFiles({ max: MAX_ACTIVITY_MEDIA_BATCH, maxBytes: MAX_ACTIVITY_MEDIA_BYTES });
  const keys = createIdempotencyKeys();
  /** The title taken from the file's name. "" once the user has written one. */
  let titleFromFile = '';
  let submission: Promise<void> = Promise.resolve();

  const change = (part: Partial<JournalEntry>) =>
    store.setState(({ entry }) => ({ entry: { ...entry, ...part } }));
  const route = (): PickedFile | undefined => file.store.getState().files[0];

  async function send(isForced: boolean): Promise<Saved | 'duplicate'> {
    if (!(await readSessionToken())) {
      throw new ApiError('Please sign in again before posting a journal entry.', 401);
    }
    const { entry } = store.getState();
    const picked = route();
    const options = picked
      ? { method: 'POST', body: await uploadForm(entry, picked), timeoutMs: UPLOAD_TIMEOUT_MS }
      : jsonBody(journalBody(entry));
    const path = picked ? `/gpx/upload${isForced ? '?force=true' : ''}` : '/journal';
    // Another file gets another key: it is a new activity, even if the first upload got no answer.
    const keyed = await keys.add(options, picked?.uri);
    const reply = await requestAsUser(path, { ...keyed, throwOnHttpError: false });
    const body = asObject(await reply.json().catch(() => null));
    if (picked && reply.status === 409 && body.duplicate === true) {
      const name =
        asText(asObject(body.existingRoute).name)?.slice(0, 500) ?? 'an activity you already uploaded';
      const message = `This looks like ${name}. Upload another copy?`;
      const isMeant = await confirm({ title: 'Possible duplicate', message, yes: 'Upload Anyway' });
      return isMeant ? send(true) : 'duplicate';
    }
    const id = readPositiveId(asObject(body.route).id);
    if (!reply.ok || body.success !== true || !id) {
      throw new ApiError(asText(body.error) ?? 'Failed to save', reply.status);
    }
    return { id, summits: readCount(body.summitedCount) };
  }

  /** Uploads the photos and offers retries. Resolves to whether all have arrived. */
  async function sendPhotos(id: number, kind: string): Promise<boolean> {
    const title = `${kind} saved; photos need attention`;
    const isSameAccount = createAccountCheck();
    let { refusals, pendingCount } = await uploadPickedMedia(id, photos);
    while (pendingCount > 0) {
      const isRetry = await confirm({
        title,
        message: `${countWithNoun(pendingCount, 'photo')} failed to upload. ${nextTryText()}`,
        yes: 'Retry',
        no: 'Done',
      });
      if (!isRetry) break;
      refusals = [...refusals, ...(await uploadPendingPhotos(id, { isRetry: true }))];
      if (!isSameAccount()) throw requestCancelled();
      pendingCount = pendingPhotosOf(id).length;
    }
    if (refusals.length > 0) {
      await dialog.tell(title, `${countWithNoun(refusals.length, 'photo')} failed to upload. ${refusals[0]}`);
    }
    return pendingCount + refusals.length === 0;
  }

  async function save() {
    const isSameAccount = createAccountCheck();
    const isUpload = route() !== undefined;
    let saved: Saved | 'duplicate';
    try {
      saved = await send(false);
    } catch (error) {
      // If this request itself has ended the session, the user is still here and must learn that nothing was saved.
      const isSignedOut = error instanceof ApiError && error.status === 401;
      if (!isSameAccount() && !isSignedOut) return;
      const title = isUpload ? 'Activity not uploaded' : 'Journal not saved';
      return dialog.tell(title, apiErrorMessage(error, NOT_SAVED));
    }
    if (saved === 'duplicate') return;
    activityAdded.emit();
    try {
      if (await sendPhotos(saved.id, isUpload ? 'Activity' : 'Journal')) {
        await dialog.tell('Saved', isUpload ? 'Your verified activity has been uploaded.' : savedText(saved));
      }
    } finally {
      // Even if the session has ended: the entry is saved, so nothing is left to send or discard.
      store.setState({ isSaved: true });
    }
  }

  return {
    store,
    file,
    photos,
    change,
    setTitle(title: string) {
      titleFromFile = '';
      change({ title });
    },
    /** Called when the file was replaced or removed. The title follows, unless the user has written one. */
    followFile() {
      const { title } = store.getState().entry;
      const next = titleOfFile(route()?.name ?? '');
      if (title.trim() && title !== titleFromFile) return;
      titleFromFile = next;
      change({ title: next });
    },
    /** Loads the account's default privacy. The entry takes it over, unless the user has already chosen. */
    async askPrivacy() {
      const isPrivate = await getActivitiesPrivateByDefault(await readSessionToken());
      store.setState({ accountPrivacy: isPrivate });
      if (store.getState().entry.isPrivate === null) change({ isPrivate });
    },
    submit() {
      if (store.getState().isSaving) return;
      store.setState({ isSaving: true });
      submission = file
        .lockWhile(() => photos.lockWhile(save))
        // Rejects only if the user cancels or the account has changed. Then there is nothing to tell.
        .catch(() => {})
        .finally(() => store.setState({ isSaving: false }));
    },
    /** Resolves once nothing is being sent any more. */
    settled: () => submission,
  };
}

export type JournalForm = ReturnType<typeof createJournalForm>;

function savedText({ summits }: Saved): string {
  if (summits === 0) return 'Your journal entry has been posted.';
  const fells = summits === 1 ? 'fell has' : 'fells have';
  return `Your journal has been posted and ${summits} ${fells} been added to your Summit Log.`;
}
