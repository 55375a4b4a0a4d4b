import { isObject, type JsonObject, parseJson } from '@/lib/api/read';
import { createQueue } from '@/lib/async';
import { files } from '@/platform/files';
import { currentAccountStorageOwner, normaliseAccountStorageOwner } from './accountKeys';
import { readAtomicFile, removeAtomicFile, writeAtomicFile } from './atomicFile';
import { isLongerThanBytes } from './utf8';

interface Options {
  /** The folder's name. The account's id is appended to it. */
  folder: string;
  version: number;
  /** A larger file is neither written nor read. */
  maxBytes: number;
  /** Of the files with these names, only the newest are kept. Other files are never deleted. */
  pruned?: { names: RegExp; max: number; maxBytes: number };
}

export interface AccountRecord extends JsonObject {
  /** Milliseconds since the epoch; 0 when unknown. */
  savedAt: number;
}

/**
 * Stores JSON records for each account, each in a file of its own. Other accounts can neither read nor
 * overwrite them. Nothing here rejects: a record that can't be read is null, and a failed write is ignored.
 */
export function createAccountFiles({ folder, version, maxBytes, pruned }: Options) {
  const enqueue = createQueue();
  const folderOf = (owner: string) => `${files.documents}${folder}-${encodeURIComponent(owner)}/`;

  async function readOf(owner: string, name: string): Promise<AccountRecord | null> {
    const path = folderOf(owner) + name;
    const text = await readAtomicFile(path, { maxBytes });
    // Delete an empty or oversized file, which will never be usable.
    if (!text) await removeAtomicFile(path);
    const record = parseJson(text);
    if (!isObject(record) || record.version !== version) return null;
    if (normaliseAccountStorageOwner(record.ownerUserId) !== owner) return null;
    const { savedAt } = record;
    return { ...record, savedAt: typeof savedAt === 'number' && savedAt > 0 ? savedAt : 0 };
  }

  async function writeOf(owner: string, name: string, record: JsonObject) {
    const text = JSON.stringify({ version, ownerUserId: owner, savedAt: Date.now(), ...record });
    if (isLongerThanBytes(text, maxBytes)) return;
    await files.makeFolder(folderOf(owner));
    await writeAtomicFile(folderOf(owner) + name, text, {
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
    { names, max, maxBytes }: NonNullable<typeof pruned>,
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
      if (name === justWritten || (count < max && bytes + size <= maxBytes)) {
        count += 1;
        bytes += size;
      } else await removeAtomicFile(folderOf(owner) + name);
    }
  }

  /** Runs the work after all earlier work, for the account that is signed in at the time of the call. */
  async function asOwner<Result>(work: (owner: string) => Promise<Result>): Promise<Result | null> {
    const owner = await currentAccountStorageOwner();
    if (!owner) return null;
    return enqueue(() => work(owner)).catch(() => null);
  }

  return {
    /** Returns the record unchecked, so pass it through a reader. */
    async read(name: string): Promise<AccountRecord | null> {
      const owner = await currentAccountStorageOwner();
      // Reads wait for earlier writes: they delete unusable files, and could hit one that was just replaced.
      const record = await asOwner((reader) => readOf(reader, name));
      return record && (await currentAccountStorageOwner()) === owner ? record : null;
    },
    write: (name: string, record: JsonObject) => asOwner((owner) => writeOf(owner, name, record)),
    /** Builds the new record from the stored one. If `build` returns null, the stored one stays. */
    update: (name: string, build: (stored: AccountRecord | null) => JsonObject | null) =>
      asOwner(async (owner) => {
        const { savedAt: _, ...record } = build(await readOf(owner, name)) ?? {};
        if (Object.keys(record).length) await writeOf(owner, name, record);
      }),
    remove: (name: string) => asOwner((owner) => removeAtomicFile(folderOf(owner) + name)),
  };
}
