import { createStore } from 'zustand/vanilla';
import { ApiError, jsonBody } from '@/lib/api/client';
import { asObject, asText } from '@/lib/api/read';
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

type TakeOver = (change: (media: EditedMedia[]) => EditedMedia[], newVersion: string | null) => Promise<void>;

/** The editor that was opened last: what an earlier one of the same activity has sent arrives there. */
let latest: { id: string; takeOver: TakeOver } | undefined;

/**
 * An activity while its owner edits it. Texts, privacy, captions and order wait for the save; photos, people and the
 * track change at once, and so that they don't count as unsaved they change both forms.
 */
export function createActivityEditor({ id, updatedAt, ...loaded }: Editable) {
  const store = createStore<EditorState>(() => ({ ...loaded, saved: loaded.form }));
  const { getState, setState } = store;
  let version = updatedAt;
  let isVersionUnsure = false;

  /**
   * Follows the service in all that the walker hasn't changed here: it refuses a save that knows nothing of its newest
   * version. Null without an answer, or where their change would write over one that was made elsewhere.
   */
  async function catchUp({ mayOverwrite = true } = {}): Promise<ActivityDetail | null> {
    const newest = readActivityReply(await askAsUser(activityPath(id)).catch(() => null));
    isVersionUnsure = !newest?.updatedAt && version !== null;
    if (!newest) return null;
    const { form, saved } = getState();
    const there = editFormOf(newest, saved.media);
    const merged = { ...there, ...differing(form, saved) };
    const changed = differing(there, saved);
    const isClash = Object.keys(differing(merged, there)).some((field) => field in changed);
    if (isClash && !mayOverwrite) return null;
    version = newest.updatedAt ?? version;
    setState({ saved: there, form: merged });
    return newest;
  }

  const catchUpInOrder = () => inOrder(id, catchUp);

  /** What got no answer may have been done all the same. */
  function doubtVersion(error: unknown): never {
    isVersionUnsure ||= error instanceof ApiError && error.status === undefined;
    throw error;
  }

  function tellOthers(more: Partial<ActivityFields> = {}) {
    const photos = getState().saved.media.map((item) => ({ ...item, id: String(item.id) }));
    activityEdits.settle(id, { ...more, photos });
    activityChanged.emit(id);
  }

  /** Takes over what the service has changed. Without its new version, that is asked for. */
  const takeOver: TakeOver = async (change, newVersion) => {
    setState(({ form, saved }) => ({
      form: { ...form, media: change(form.media) },
      saved: { ...saved, media: change(saved.media) },
    }));
    if (newVersion) version = newVersion;
    else await catchUpInOrder();
    // A photo may arrive long after this editor was left: of the rest it no longer knows.
    tellOthers();
  };
  latest = { id, takeOver };
  const handOn: TakeOver = (...change) => (latest?.id === id ? latest.takeOver : takeOver)(...change);

  return {
    id,
    store,
    doubtVersion,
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
          await requestAsUser(activityPath(id), jsonBody(body, 'PATCH')).catch(doubtVersion);
        } catch (error) {
          const isRefused = error instanceof ApiError && error.status === 409;
          const isFollowed = isRefused && (await catchUp({ mayOverwrite: false })) !== null;
          if (!isFollowed || version === expectedUpdatedAt) throw error;
          await send();
        }
      }
      await inOrder(id, async () => {
        if (isVersionUnsure) await catchUp();
        await send();
      });
      // Whoever has written on meanwhile, or has added a photo, keeps that.
      setState((now) => ({ saved: { ...now.saved, ...sent, media: sentMedia(form, now.saved) } }));
      isVersionUnsure = version !== null;
      const { visibilitySettings, photoOrder, photoCaptions, ...shown } = changes;
      tellOthers(shown);
      if (changes.startTime) activityAdded.emit();
      return true;
    },
    addMedia: (item: EditedMedia, newVersion: string | null) =>
      handOn(
        (media) => (media.some(({ id: known }) => known === item.id) ? media : [...media, item]),
        newVersion,
      ),
    async removeMedia(mediaId: number) {
      const reply = await deletePhoto(id, String(mediaId)).catch(doubtVersion);
      await handOn((media) => without(media, mediaId), asText(asObject(reply).updatedAt));
    },
    async setParticipants(change: (participants: ActivityParticipant[]) => ActivityParticipant[]) {
      setState(({ participants }) => ({ participants: change(participants) }));
      await catchUpInOrder();
      activityChanged.emit(id);
    },
    /** The service has worked out the activity's figures from another track. */
    async setTrack(figures: { distance: number; ascent: number }) {
      setState({ hasGpx: true });
      activityEdits.settle(id, figures);
      activityAdded.emit();
      const newest = await catchUpInOrder();
      if (newest) activityEdits.settle(id, { pace: newest.pace });
      activityChanged.emit(id);
    },
  };
}

export type ActivityEditor = ReturnType<typeof createActivityEditor>;
