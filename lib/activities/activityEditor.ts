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
import { changesOf, type EditedMedia, type EditForm, editFormOf, hasChanges } from './editing';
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

  /** After a change that has acted at once: the service refuses a save that knows nothing of it. */
  async function renewVersion(): Promise<ActivityDetail | null> {
    const newest = readActivityReply(await askAsUser(activityPath(id)).catch(() => null));
    if (newest?.updatedAt) version = newest.updatedAt;
    isVersionUnsure = !newest?.updatedAt && version !== null;
    return newest;
  }

  /** What got no answer may have been done all the same. */
  function doubtVersion(error: unknown): never {
    isVersionUnsure ||= error instanceof ApiError && error.status === undefined;
    throw error;
  }

  /**
   * Whether a refused save writes over nobody's change: photos that were still on their way, and people who join, make
   * a new version as well.
   */
  async function isOnlyVersionOld(): Promise<boolean> {
    const { saved } = getState();
    const newest = readActivityReply(await askAsUser(activityPath(id)).catch(() => null));
    if (!newest?.updatedAt || hasChanges(editFormOf(newest, saved.media), saved)) return false;
    version = newest.updatedAt;
    return true;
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
    else await renewVersion();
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
      if (Object.keys(changes).length === 0) return false;
      if (isVersionUnsure) await renewVersion();
      const send = () => {
        const body = { ...changes, ...(version && { expectedUpdatedAt: version }) };
        return inOrder(id, () => requestAsUser(activityPath(id), jsonBody(body, 'PATCH'))).catch(
          doubtVersion,
        );
      };
      await send().catch(async (error) => {
        const isRefused = error instanceof ApiError && error.status === 409;
        if (!isRefused || !(await isOnlyVersionOld())) throw error;
        return send();
      });
      // Whoever has written on meanwhile, or has added a photo, keeps that.
      setState((now) => ({ saved: { ...form, name: form.name.trim(), media: sentMedia(form, now.saved) } }));
      isVersionUnsure = version !== null;
      if (changes.startTime) {
        activityEdits.settle(id, { startTime: changes.startTime });
        activityAdded.emit();
      }
      const { name, description, activityType, isPrivate } = getState().saved;
      tellOthers({ name, description, activityType, isPrivate });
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
      await renewVersion();
      activityChanged.emit(id);
    },
    /** The service has worked out the activity's figures from another track. */
    async setTrack(figures: { distance: number; ascent: number }) {
      setState({ hasGpx: true });
      activityEdits.settle(id, figures);
      activityAdded.emit();
      const newest = await renewVersion();
      if (newest) activityEdits.settle(id, { pace: newest.pace });
      activityChanged.emit(id);
    },
  };
}

export type ActivityEditor = ReturnType<typeof createActivityEditor>;
