import { createStore } from 'zustand/vanilla';
import { ApiError, jsonBody } from '@/lib/api/client';
import { isTemporaryError } from '@/lib/api/errors';
import {
  type ActivityFields,
  activityAdded,
  activityChanged,
  activityEdits,
  planRerouted,
} from '@/lib/changes/activityEdits';
import { renewRouteLibrary } from '@/lib/routes/routeLibrary';
import { fetchJsonAsUser, requestAsUser } from '@/lib/session/asUser';
import { deleteCachedActivityDetail } from './activityCache';
import type { ActivityDetail } from './activityDetail';
import { readActivityReply } from './activitySource';
import {
  changedFields,
  changesToSave,
  type EditedMedia,
  type EditForm,
  editFormOf,
  rebaseEdits,
} from './editing';
import { type ActivityParticipant, type EditableActivity, readMedia } from './editorSource';
import { mediaUploaded } from './mediaUpload';
import { activityPath, deletePhoto, enqueueActivityChange } from './requests';

interface EditorState {
  form: EditForm;
  /** The values that the service has. */
  saved: EditForm;
  participants: ActivityParticipant[];
  hasGpx: boolean;
}

const without = (media: EditedMedia[], id: number) => media.filter((item) => item.id !== id);

/** The media as they were sent, without those deleted since and with those added since. */
function sentMedia({ media: sent }: EditForm, { media: now }: EditForm): EditedMedia[] {
  const has = (media: EditedMedia[], { id }: EditedMedia) => media.some((item) => item.id === id);
  return [...sent.filter((item) => has(now, item)), ...now.filter((item) => !has(sent, item))];
}

type TakeOver = (change: (media: EditedMedia[]) => EditedMedia[]) => void;

/**
 * The editor that was opened last. It takes over photos that are still being uploaded, and deletions that an
 * earlier editor has begun.
 */
let latest: { id: string; takeOver: TakeOver } | undefined;

mediaUploaded.subscribe((id, item) => {
  if (latest?.id !== id) return;
  latest.takeOver((media) => (media.some(({ id: known }) => known === item.id) ? media : [...media, item]));
});

/**
 * The state of an activity while its owner edits it. Texts, privacy, captions and the order of photos are
 * sent on save. Photos, people and the track are sent at once. Photos then change in both `form` and `saved`,
 * so that they don't count as unsaved.
 */
export function createActivityEditor({ id, updatedAt, isPlan, ...loaded }: EditableActivity) {
  const store = createStore<EditorState>(() => ({ ...loaded, saved: loaded.form }));
  const { getState, setState } = store;
  /**
   * Sent with each save. The service refuses the save if this isn't its newest version. A new photo, for
   * example, makes a new version.
   */
  let version = updatedAt;
  /** Changes whose save got no answer. The service may have stored them anyway. */
  let unanswered: Partial<EditForm> = {};

  /**
   * Takes over changes that were made elsewhere. If they clash with the user's own, nothing is taken over, and
   * `version` stays outdated, so that the service keeps refusing the save.
   */
  async function catchUp(): Promise<ActivityDetail | null> {
    const newest = readActivityReply(await fetchJsonAsUser(activityPath(id)));
    if (!newest) return null;
    const { form, saved } = getState();
    const there = editFormOf(newest, saved.media);
    const rebased = rebaseEdits(there, { form, saved, unanswered });
    if (rebased) {
      version = newest.updatedAt ?? version;
      setState({ saved: there, form: rebased });
    }
    return newest;
  }

  /** Whether these changes would replace a caption that was written elsewhere. `catchUp` gets no captions. */
  async function replacesCaption({ photoCaptions = [] }: ReturnType<typeof changesToSave>) {
    if (photoCaptions.length === 0) return false;
    const there = readMedia(await fetchJsonAsUser(activityPath(id, '/photos')));
    const written = [...photoCaptions, ...getState().saved.media, ...(unanswered.media ?? [])];
    return there.some((photo) => {
      const known = written.filter((item) => item.id === photo.id);
      return known.length > 0 && known.every(({ caption }) => (caption ?? '') !== (photo.caption ?? ''));
    });
  }

  /** Sends the changes. If the activity was changed elsewhere, takes that over first and tries again. */
  async function send(changes: ReturnType<typeof changesToSave>, fields: Partial<EditForm>): Promise<void> {
    const sentVersion = version;
    const body = { ...changes, ...(sentVersion && { expectedUpdatedAt: sentVersion }) };
    try {
      await requestAsUser(activityPath(id), jsonBody(body, 'PATCH'));
    } catch (error) {
      if (!(error instanceof ApiError)) throw error;
      if (error.status === undefined) unanswered = { ...unanswered, ...fields };
      // The service may refuse an outdated version with any status.
      if (isTemporaryError(error) || (await replacesCaption(changes))) throw error;
      await catchUp().catch(() => null);
      if (version === sentVersion) throw error;
      await send(changes, fields);
    }
  }

  function updateLists(more: Partial<ActivityFields> = {}) {
    const photos = getState().saved.media.map((item) => ({ ...item, id: String(item.id) }));
    activityEdits.update(id, { ...more, photos });
  }

  const takeOver: TakeOver = (change) => {
    setState(({ form, saved }) => ({
      form: { ...form, media: change(form.media) },
      saved: { ...saved, media: change(saved.media) },
    }));
    // Update only the photos: long after this editor was closed, its other data is out of date.
    updateLists();
  };
  latest = { id, takeOver };

  return {
    id,
    store,
    set: (part: Partial<EditForm>) => setState(({ form }) => ({ form: { ...form, ...part } })),
    /** Sends the unsaved changes. Resolves to false when there are none. */
    async save(): Promise<boolean> {
      const { form, saved } = getState();
      const changes = changesToSave(form, saved);
      if (Object.keys(changes).length === 0) return false;
      const sent = changedFields({ ...form, name: form.name.trim() }, saved);
      await enqueueActivityChange(id, () => send(changes, sent));
      // Keep what the user has written or added while the request was running.
      setState((now) => ({ saved: { ...now.saved, ...sent, media: sentMedia(form, now.saved) } }));
      const { visibilitySettings, photoOrder, photoCaptions, ...shown } = changes;
      updateLists(shown);
      activityChanged.emit(id);
      if (changes.startTime) activityAdded.emit();
      if (isPlan) renewRouteLibrary();
      return true;
    },
    async removeMedia(mediaId: number) {
      await deletePhoto(id, String(mediaId));
      const editor = latest?.id === id ? latest : { takeOver };
      editor.takeOver((media) => without(media, mediaId));
      activityChanged.emit(id);
    },
    setParticipants(change: (participants: ActivityParticipant[]) => ActivityParticipant[]) {
      setState(({ participants }) => ({ participants: change(participants) }));
      activityChanged.emit(id);
    },
    /** Called when the service has computed the activity's figures from another track. */
    async setTrack(figures: { distance: number; ascent: number }) {
      setState({ hasGpx: true });
      activityEdits.update(id, figures);
      activityAdded.emit();
      renewRouteLibrary(id);
      if (isPlan) {
        void deleteCachedActivityDetail(id);
        planRerouted.emit(id);
      }
      const newest = await enqueueActivityChange(id, catchUp).catch(() => null);
      if (newest) activityEdits.update(id, { pace: newest.pace });
      activityChanged.emit(id);
    },
  };
}

export type ActivityEditor = ReturnType<typeof createActivityEditor>;
