import { createQueue } from '@/lib/async';
import {
  currentAccountStorageOwner,
  normaliseAccountStorageOwner,
  readStored,
} from '@/lib/storage/accountKeys';
import { newestCopy } from '@/lib/storage/newestCopy';
import { replaceFile } from '@/lib/storage/replaceFile';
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

/** Where early versions of the app kept the one draft of the phone, beside the files without an owner. */
const LEGACY_KEY = 'fe_zunsj_aclhw';

const ignore = () => {};

function draftFiles(owner?: string): Record<CopyKind, string> {
  const name = `${files.documents}route-planner-draft${owner ? `-${owner}` : ''}`;
  return { canonical: `${name}.json`, backup: `${name}.backup.json`, temporary: `${name}.tmp.json` };
}

const inTurn = createQueue();

/** One call after another, each for the account that was signed in when it was made. */
function forOwner<Result>(work: (owner: string | null) => Promise<Result>): Promise<Result> {
  const owner = currentAccountStorageOwner();
  return inTurn(async () => work(await owner));
}

const isOwnedBy = ({ ownerUserId }: StoredRouteDraft, owner: string) =>
  normaliseAccountStorageOwner(ownerUserId) === owner;

/** Null when the file holds no usable draft; rejects when it can't be read. */
async function readDraftFile(path: string): Promise<StoredRouteDraft | null> {
  return (await files.info(path)).size > MAX_DRAFT_BYTES ? null : validDraft(await files.read(path));
}

async function write(owner: string, draft: RoutePlannerDraft) {
  const { canonical, backup, temporary } = draftFiles(owner);
  const text = JSON.stringify({ ...draft, ownerUserId: owner, version: 3 });
  await replaceFile(canonical, text, { siblings: { pending: temporary, previous: backup }, verify: false });
  await secureStore.remove(LEGACY_KEY).catch(ignore);
}

/** The newest copy; of equally old ones the one that was written last. */
export const selectNewestRouteDraftCandidate = (candidates: readonly DraftCandidate[]) =>
  newestCopy(candidates, ['temporary', 'canonical', 'backup']);

/** The newest copy that a write left, moved to its place. Rejects when there are only copies that are of no use. */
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
      // The file stays: it may be readable another time.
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

/** Keeps the route being planned for the signed-in account. */
export const writeRoutePlannerDraft = (draft: RoutePlannerDraft): Promise<void> =>
  forOwner(async (owner) => {
    if (!owner) throw new Error('ROUTE_DRAFT_OWNER_MISSING');
    await write(owner, draft);
  });

/** The account's draft, or null. Rejects when what is there can't be used. */
export const readRoutePlannerDraft = (): Promise<StoredRouteDraft | null> =>
  forOwner(async (owner) => (owner ? ((await readNewest(owner)) ?? adoptLegacyEntry(owner)) : null));

/** Removes every copy that it can, then rejects when one remains. */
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

/** The first draft of an early version that is nobody's or the account's own. */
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
 * Makes the draft of an early version the signed-in account's, unless it has one, and removes the old copies. When
 * that fails they stay for the next start.
 */
export const migrateLegacyRoutePlannerDraftAtLaunch = (): Promise<void> =>
  inTurn(async () => {
    // Read directly: a key store that doesn't answer is no reason to remove a draft as nobody's.
    const owner = normaliseAccountStorageOwner(await secureStore.get('user_id'));
    if (owner && !(await files.info(draftFiles(owner).canonical)).exists) {
      // A write that was cut short may have left the account's own draft beside its place.
      const own = await readNewest(owner).catch(() => null);
      const legacy = own ? null : await findLegacyDraft(owner);
      if (legacy) await write(owner, legacy);
    }
    await Promise.allSettled([
      ...Object.values(draftFiles()).map((path) => files.remove(path)),
      secureStore.remove(LEGACY_KEY),
    ]);
  });
