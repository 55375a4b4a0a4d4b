import { createStore } from 'zustand/vanilla';
import { ApiError, jsonBody } from '@/lib/api/client';
import {
  type ActivityFields,
  activityAdded,
  activityChanged,
  activityEdits,
} from '@/lib/changes/activityEdits';
import { askAsUser, requestAsUser } from '@/lib/session/asUser';
import type { ActivityDetail } from './activityDetail';
import { readActivityReply } from './activitySource';
import { changesOf, differing, type EditedMedia, type EditForm, editFormOf } from './editing';
import type { ActivityParticipant, Editable } from './editorSource';
import { activityPath, deletePhoto, inOrder } from './requests';

interface EditorState {
  form: EditForm;
  /** The form as the service has it. */
  saved: EditForm;
  participants: ActivityParticipant[];
  hasGpx: boolean;
}

const without = (media: EditedMedia[], id: number) => media.filter((item) => item.id !== id);

/** As it was sent, but for photos that have come or gone since. */
function sentMedia({ media: sent }: EditForm, { media: now }: EditForm): EditedMedia[] {
  const has = (media: EditedMedia[], { id }: EditedMedia) => media.some((item) => item.id === id);
  return [...sent.filter((item) => has(now, item)), ...now.filter((item) => !has(sent, item))];
}

type TakeOver = (change: (media: EditedMedia[]) => EditedMedia[]) => void;

/** The editor that was opened last: it gets the photos that an earlier editor of the same activity has sent. */
let latest: { id: string; takeOver: TakeOver } | undefined;

/**
 * An activity while its owner edits it. Texts, privacy, captions and order wait for the save; photos, people and the
 * track change at once, and so that they don't count as unsaved they change both forms.
 */
export function createActivityEditor({ id, updatedAt, ...loaded }: Editable) {
  const store = createStore<EditorState>(() => ({ ...loaded, saved: loaded.form }));
  const { getState, setState } = store;
  /** The service refuses a save that knows nothing of its newest version, such as one that a new photo has made. */
  let version = updatedAt;
  /** Changes whose save got no answer: the service may have them all the same. */
  let unanswered: Partial<EditForm> = {};

  /**
   * Takes over what was changed elsewhere, except where the walker has changed the same here. Then the version stays
   * the old one, so that the service goes on refusing the save.
   */
  async function catchUp(): Promise<ActivityDetail | null> {
    const newest = readActivityReply(await askAsUser(activityPath(id)));
    if (!newest) return null;
    const { form, saved } = getState();
    const there = editFormOf(newest, saved.media);
    const merged = { ...there, ...differing(form, saved) };
    const fromElsewhere = [changesOf(there, saved), changesOf(there, { ...saved, ...unanswered })];
    const isClash = Object.keys(changesOf(merged, there)).some((key) =>
      fromElsewhere.every((changes) => key in changes),
    );
    if (isClash) return newest;
    version = newest.updatedAt ?? version;
    setState({ saved: there, form: merged });
    return newest;
  }

  function tellOthers(more: Partial<ActivityFields> = {}) {
    const photos = getState().saved.media.map((item) => ({ ...item, id: String(item.id) }));
    activityEdits.settle(id, { ...more, photos });
    activityChanged.emit(id);
  }

  const takeOver: TakeOver = (change) => {
    setState(({ form, saved }) => ({
      form: { ...form, media: change(form.media) },
      saved: { ...saved, media: change(saved.media) },
    }));
    // Only the photos: one may arrive long after this editor was closed, when the rest of its data is out of date.
    tellOthers();
  };
  latest = { id, takeOver };
  const handOn: TakeOver = (change) => (latest?.id === id ? latest.takeOver : takeOver)(change);

  return {
    id,
    store,
    set: (part: Partial<EditForm>) => setState(({ form }) => ({ form: { ...form, ...part } })),
    /** Sends what differs; false when there is nothing to send. */
    async save(): Promise<boolean> {
      const { form, saved } = getState();
      const changes = changesOf(form, saved);
      const sent = differing({ ...form, name: form.name.trim() }, saved);
      if (Object.keys(changes).length === 0) return false;
      async function send(): Promise<void> {
        const expectedUpdatedAt = version;
        const body = { ...changes, ...(expectedUpdatedAt && { expectedUpdatedAt }) };
        try {
          await requestAsUser(activityPath(id), jsonBody(body, 'PATCH'));
        } catch (error) {
          const status = error instanceof ApiError ? error.status : null;
          if (status === undefined) unanswered = { ...unanswered, ...sent };
          if (status === 409) await catchUp();
          if (version === expectedUpdatedAt) throw error;
          await send();
        }
      }
      await inOrder(id, send);
      // What was written or added while this was being sent stays.
      setState((now) => ({ saved: { ...now.saved, ...sent, media: sentMedia(form, now.saved) } }));
      const { visibilitySettings, photoOrder, photoCaptions, ...shown } = changes;
      tellOthers(shown);
      if (changes.startTime) activityAdded.emit();
      return true;
    },
    addMedia: (item: EditedMedia) =>
      handOn((media) => (media.some(({ id: known }) => known === item.id) ? media : [...media, item])),
    async removeMedia(mediaId: number) {
      await deletePhoto(id, String(mediaId));
      handOn((media) => without(media, mediaId));
    },
    setParticipants(change: (participants: ActivityParticipant[]) => ActivityParticipant[]) {
      setState(({ participants }) => ({ participants: change(participants) }));
      activityChanged.emit(id);
    },
    /** The service has worked out the activity's figures from another track. */
    async setTrack(figures: { distance: number; ascent: number }) {
      setState({ hasGpx: true });
      activityEdits.settle(id, figures);
      activityAdded.emit();
      const newest = await inOrder(id, catchUp).catch(() => null);
      if (newest) activityEdits.settle(id, { pace: newest.pace });
      activityChanged.emit(id);
    },
  };
}

export type ActivityEditor = ReturnType<typeof createActivityEditor>;
