import { isObject, type JsonObject, parseJson } from '@/lib/api/read';
import { createQueue } from '@/lib/async';
import { files } from '@/platform/files';
import { currentAccountStorageOwner, normaliseAccountStorageOwner } from './accountKeys';
import { readReplaced, removeReplaced, replaceFile } from './replaceFile';
import { isLongerThan } from './utf8';

interface Options {
  /** The folder's name, to which the account is added. */
  folder: string;
  version: number;
  /** A larger file is neither written nor read. */
  maxBytes: number;
  /** Files that come and go: the newest stay. Others are never cleared away. */
  pruned?: { names: RegExp; most: number; mostBytes: number };
}

export interface AccountRecord extends JsonObject {
  /** Milliseconds since the epoch; 0 when unknown. */
  savedAt: number;
}

/**
 * JSON records that the phone keeps for one account, each in a file of its own. Whoever signs in next neither reads
 * nor overwrites them. Nothing here rejects: a copy that can't be kept or read is no copy.
 */
export function createAccountFiles({ folder, version, maxBytes, pruned }: Options) {
  const enqueue = createQueue();
  const folderOf = (owner: string) => `${files.documents}${folder}-${encodeURIComponent(owner)}/`;

  async function readOf(owner: string, name: string): Promise<AccountRecord | null> {
    const path = folderOf(owner) + name;
    const text = await readReplaced(path, { maxBytes });
    // An empty or oversized file would never be of use again.
    if (!text) await removeReplaced(path);
    const record = parseJson(text);
    if (!isObject(record) || record.version !== version) return null;
    if (normaliseAccountStorageOwner(record.ownerUserId) !== owner) return null;
    const { savedAt } = record;
    return { ...record, savedAt: typeof savedAt === 'number' && savedAt > 0 ? savedAt : 0 };
  }

  async function writeOf(owner: string, name: string, record: JsonObject) {
    const text = JSON.stringify({ version, ownerUserId: owner, savedAt: Date.now(), ...record });
    if (isLongerThan(text, maxBytes)) return;
    await files.makeFolder(folderOf(owner));
    await replaceFile(folderOf(owner) + name, text, {
      verify: false,
      async beforeSwap() {
        if ((await currentAccountStorageOwner()) !== owner) throw new Error('The account has changed.');
      },
    });
    if (pruned?.names.test(name)) await prune(owner, name, pruned);
  }

  async function prune(
    owner: string,
    justWritten: string,
    { names, most, mostBytes }: NonNullable<typeof pruned>,
  ) {
    const found = await Promise.all(
      (await files.list(folderOf(owner)))
        .filter((name) => names.test(name))
        .map(async (name) => ({ name, ...(await files.info(folderOf(owner) + name)) })),
    );
    const newestFirst = found.sort(
      (a, b) =>
        Number(b.name === justWritten) - Number(a.name === justWritten) || b.modifiedAt - a.modifiedAt,
    );
    let [count, bytes] = [0, 0];
    for (const { name, size } of newestFirst) {
      if (name === justWritten || (count < most && bytes + size <= mostBytes)) {
        count += 1;
        bytes += size;
      } else await removeReplaced(folderOf(owner) + name);
    }
  }

  /** Runs after all that was asked for before, for whoever was signed in at the call. */
  async function asOwner<Result>(work: (owner: string) => Promise<Result>): Promise<Result | null> {
    const owner = await currentAccountStorageOwner();
    if (!owner) return null;
    return enqueue(() => work(owner)).catch(() => null);
  }

  return {
    /** The record, without a guarantee for its shape: pass it through a reader. */
    async read(name: string): Promise<AccountRecord | null> {
      const owner = await currentAccountStorageOwner();
      // In turn with the writes: clearing away a useless file mustn't hit the one that has just taken its place.
      const record = await asOwner((reader) => readOf(reader, name));
      return record && (await currentAccountStorageOwner()) === owner ? record : null;
    },
    write: (name: string, record: JsonObject) => asOwner((owner) => writeOf(owner, name, record)),
    /** Builds the record on the stored one; null leaves that as it is. */
    update: (name: string, build: (stored: AccountRecord | null) => JsonObject | null) =>
      asOwner(async (owner) => {
        const { savedAt: _, ...record } = build(await readOf(owner, name)) ?? {};
        if (Object.keys(record).length) await writeOf(owner, name, record);
      }),
    remove: (name: string) => asOwner((owner) => removeReplaced(folderOf(owner) + name)),
  };
}
