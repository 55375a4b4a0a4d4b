import { createQueue } from '@/lib/async';
import {
  currentAccountStorageOwner,
  normaliseAccountStorageOwner,
  readStored,
} from '@/lib/storage/accountKeys';
import { writeAtomicFile } from '@/lib/storage/atomicFile';
import { newestCopy } from '@/lib/storage/newestCopy';
import { files } from '@/platform/files';
import { secureStore } from '@/platform/secureStore';
import { type RoutePlannerDraft, type StoredRouteDraft, validDraft } from './draftRecord';

type CopyKind = 'canonical' | 'backup' | 'temporary';

interface DraftCandidate {
  kind: CopyKind;
  savedAt: number;
  value: StoredRouteDraft;
}

const MAX_DRAFT_BYTES = 16 * 1024 ** 2;

/** Key of the legacy draft in the key store. There may also be legacy files, which have no owner in their names. */
const LEGACY_KEY = 'fe_zunsj_aclhw';

const ignore = () => {};

function draftFiles(owner?: string): Record<CopyKind, string> {
  const name = `${files.documents}route-planner-draft${owner ? `-${owner}` : ''}`;
  return { canonical: `${name}.json`, backup: `${name}.backup.json`, temporary: `${name}.tmp.json` };
}

const enqueue = createQueue();

/** Runs calls one after another. Each one works for the account that was signed in when it was made. */
function forOwner<Result>(work: (owner: string | null) => Promise<Result>): Promise<Result> {
  const owner = currentAccountStorageOwner();
  return enqueue(async () => work(await owner));
}

const isOwnedBy = ({ ownerUserId }: StoredRouteDraft, owner: string) =>
  normaliseAccountStorageOwner(ownerUserId) === owner;

/** Null if the file has no usable draft; rejects if it can't be read. */
async function readDraftFile(path: string): Promise<StoredRouteDraft | null> {
  return (await files.info(path)).size > MAX_DRAFT_BYTES ? null : validDraft(await files.read(path));
}

async function write(owner: string, draft: RoutePlannerDraft) {
  const { canonical, backup, temporary } = draftFiles(owner);
  const text = JSON.stringify({ ...draft, ownerUserId: owner, version: 3 });
  await writeAtomicFile(canonical, text, {
    siblings: { pending: temporary, previous: backup },
    verify: false,
  });
  await secureStore.remove(LEGACY_KEY).catch(ignore);
}

/** The newest copy. If two are equally old, the one that was written last. */
export const selectNewestRouteDraftCandidate = (candidates: readonly DraftCandidate[]) =>
  newestCopy(candidates, ['temporary', 'canonical', 'backup']);

/**
 * Reads the newest copy and moves it to the canonical file, since an interrupted write may leave several. Rejects if
 * there are copies but none is usable.
 */
async function readNewest(owner: string): Promise<StoredRouteDraft | null> {
  const paths = draftFiles(owner);
  const candidates: DraftCandidate[] = [];
  let failure: unknown = null;
  for (const kind of ['canonical', 'backup', 'temporary'] as const) {
    if (!(await files.info(paths[kind])).exists) continue;
    try {
      const value = await readDraftFile(paths[kind]);
      if (value && isOwnedBy(value, owner)) {
        candidates.push({ kind, savedAt: value.savedAt, value });
      } else {
        failure ??= new Error('ROUTE_DRAFT_INVALID');
        await files.remove(paths[kind]).catch(ignore);
      }
    } catch (error) {
      // Keep the file. It may be readable next time.
      failure ??= error;
    }
  }

  const newest = selectNewestRouteDraftCandidate(candidates);
  if (!newest) {
    if (failure) throw failure;
    return null;
  }
  if (newest.kind !== 'canonical') await files.move(paths[newest.kind], paths.canonical);
  await Promise.allSettled([files.remove(paths.backup), files.remove(paths.temporary)]);
  return newest.value;
}

async function adoptLegacyEntry(owner: string): Promise<StoredRouteDraft | null> {
  const text = await secureStore.get(LEGACY_KEY);
  if (!text) return null;
  const draft = validDraft(text);
  if (!draft) {
    await secureStore.remove(LEGACY_KEY).catch(ignore);
    throw new Error('ROUTE_DRAFT_INVALID');
  }
  await write(owner, draft);
  return { ...draft, ownerUserId: owner };
}

/** Saves the route being planned as the draft of the signed-in account. */
export const writeRoutePlannerDraft = (draft: RoutePlannerDraft): Promise<void> =>
  forOwner(async (owner) => {
    if (!owner) throw new Error('ROUTE_DRAFT_OWNER_MISSING');
    await write(owner, draft);
  });

/** The account's draft, or null. Rejects if there is one that can't be used. */
export const readRoutePlannerDraft = (): Promise<StoredRouteDraft | null> =>
  forOwner(async (owner) => (owner ? ((await readNewest(owner)) ?? adoptLegacyEntry(owner)) : null));

/** Removes as many copies as possible, then rejects if one remains. */
export const deleteRoutePlannerDraft = (): Promise<void> =>
  forOwner(async (owner) => {
    if (!owner) return;
    const outcomes = await Promise.allSettled([
      ...Object.values(draftFiles(owner)).map((path) => files.remove(path)),
      secureStore.remove(LEGACY_KEY),
    ]);
    const failure = outcomes.find((outcome) => outcome.status === 'rejected');
    if (failure) throw failure.reason;
  });

/** The first legacy draft that belongs to this account or to nobody. */
async function findLegacyDraft(owner: string): Promise<StoredRouteDraft | null> {
  const { canonical, backup, temporary } = draftFiles();
  const sources = [
    ...[canonical, backup, temporary].map((path) => () => readDraftFile(path)),
    async () => validDraft((await readStored(LEGACY_KEY)) ?? ''),
  ];
  for (const read of sources) {
    const draft = await read().catch(() => null);
    if (draft && (!draft.ownerUserId || isOwnedBy(draft, owner))) return draft;
  }
  return null;
}

/**
 * Gives the legacy draft to the signed-in account, unless that already has one, and removes the legacy copies. If this
 * fails, they stay for the next start.
 */
export const migrateLegacyRoutePlannerDraftAtLaunch = (): Promise<void> =>
  enqueue(async () => {
    // Read directly, so that this rejects if the key store fails. Otherwise nobody would seem to be signed in, and the
    // draft would be removed.
    const owner = normaliseAccountStorageOwner(await secureStore.get('user_id'));
    if (owner && !(await files.info(draftFiles(owner).canonical)).exists) {
      // An interrupted write may have left the account's own draft in one of the other files.
      const own = await readNewest(owner).catch(() => null);
      const legacy = own ? null : await findLegacyDraft(owner);
      if (legacy) await write(owner, legacy);
    }
    await Promise.allSettled([
      ...Object.values(draftFiles()).map((path) => files.remove(path)),
      secureStore.remove(LEGACY_KEY),
    ]);
  });
