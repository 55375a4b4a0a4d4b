import { apiErrorMessage, apiRequest } from '@/lib/api/client';
import { parseJson } from '@/lib/api/read';
import { mapConcurrently } from '@/lib/async';
import type { Bounds } from '@/lib/geo';
import { currentAccountStorageOwner } from '@/lib/storage/accountKeys';
import { utf8Length } from '@/lib/storage/utf8';
import { countWithNoun, nounFor } from '@/lib/ui/format';
import { files } from '@/platform/files';
import {
  hillsInOfflineArea,
  MAX_HILL_TEXT_BYTES,
  type OfflineAreaHill,
  publicOfflineHill,
} from './areaHills';
import {
  atomicJson,
  CONTENT_VERSION,
  MAX_PAGE_BYTES,
  type OfflineHillManifest,
  packFolder,
  pagePath,
  photoPath,
  readManifest,
  readPage,
  recount,
  writeManifest,
} from './hillManifest';
import { savePhoto } from './hillPhotos';

export interface OfflineHillDownloadRequest {
  /** The name of the map area that contains the hills. */
  name: string;
  bounds: Bounds;
  /** The map's hill catalogue. */
  catalogue: unknown;
  photos: boolean;
}

const newManifest = (owner: string, { name, bounds }: OfflineHillDownloadRequest): OfflineHillManifest => ({
  version: 1,
  owner,
  name,
  bounds,
  entries: new Map(),
  total: 0,
  saved: 0,
  textBytes: 0,
  photoBytes: 0,
  photos: 0,
  status: 'paused',
});

/**
 * Saves the pages of an area's hills, and their photos if wanted. Continues where the last download stopped. A download
 * that ends early is saved as paused, with the reason. This only rejects if the download can't begin, or if that state
 * can't be saved.
 */
export async function saveHillPack(
  request: OfflineHillDownloadRequest,
  signal: AbortSignal,
  onChange: () => void,
): Promise<void> {
  const owner = await currentAccountStorageOwner();
  if (!owner) throw new Error('Sign in before saving hill pages.');
  const hills = hillsInOfflineArea(request.catalogue, request.bounds);
  await files.makeFolder(packFolder(owner, request.name));
  const manifest = (await readManifest(owner, request.name)) ?? newManifest(owner, request);
  manifest.total = hills.length;
  manifest.status = 'downloading';
  manifest.message = undefined;
  try {
    const download = new HillDownload(manifest, signal, onChange);
    await download.persist();
    await download.dropDamagedPages();
    await download.savePages(hills);
    if (request.photos) await download.savePhotos();
    await download.assertActive();
    complete(manifest, request.photos);
  } catch (error) {
    manifest.status = 'paused';
    manifest.message = signal.aborted
      ? 'Paused. Resume to save the remaining hill pages.'
      : apiErrorMessage(error, 'Download paused. Check your connection and free storage.').slice(0, 180);
  }
  recount(manifest);
  if ((await currentAccountStorageOwner()) === owner) await writeManifest(manifest);
}

function complete(manifest: OfflineHillManifest, withPhotos: boolean) {
  const basic = [...manifest.entries.values()].filter((entry) => entry.basic).length;
  const pages = basic
    ? `${countWithNoun(basic, 'hill')} ${nounFor(basic, 'has', 'have')} map details only; full articles are unavailable.`
    : 'Hill pages saved.';
  const photos = withPhotos
    ? `${countWithNoun(manifest.photos, 'photo')} saved. Large or unavailable photos were skipped.`
    : 'Photos not included.';
  manifest.status = 'complete';
  manifest.basic = basic;
  manifest.message = `${pages} ${photos}`;
}

class HillDownload {
  private readonly folder: string;
  private nextFile = 0;

  constructor(
    private readonly manifest: OfflineHillManifest,
    private readonly signal: AbortSignal,
    private readonly onChange: () => void,
  ) {
    this.folder = packFolder(manifest.owner, manifest.name);
  }

  private async isOwnersTurn() {
    return (await currentAccountStorageOwner()) === this.manifest.owner;
  }

  async assertActive() {
    if (this.signal.aborted || !(await this.isOwnersTurn())) throw new Error('Download paused.');
  }

  async persist() {
    if (!(await this.isOwnersTurn())) throw new Error('Account changed. Download paused.');
    await writeManifest(this.manifest);
    this.onChange();
  }

  async dropDamagedPages() {
    const { entries } = this.manifest;
    for (const [slug, entry] of entries) {
      if (!(await readPage(this.folder, slug, entry))) entries.delete(slug);
    }
    recount(this.manifest);
    this.nextFile = Math.max(-1, ...[...entries.values()].map(({ file }) => file)) + 1;
  }

  async savePages(hills: OfflineAreaHill[]) {
    const isWhole = ({ slug }: OfflineAreaHill) => {
      const entry = this.manifest.entries.get(slug);
      return entry?.contentVersion === CONTENT_VERSION && !entry.basic;
    };
    const missing = hills.filter((hill) => !isWhole(hill));
    let failure: unknown;
    // After a failure, the hill that is being saved at the same time is still finished.
    await mapConcurrently(missing, 2, async (hill) => {
      if (!failure) await this.savePage(hill).catch((error) => (failure ??= error));
    });
    if (failure) throw failure;
    await this.persist();
  }

  private async savePage({ slug, name, basic }: OfflineAreaHill) {
    await this.assertActive();
    const reply = await apiRequest(`/fells/${encodeURIComponent(slug)}`, {
      signal: this.signal,
      timeoutMs: 20_000,
      redirectOnUnauthorized: false,
      throwOnHttpError: false,
    });
    if (!reply.ok && reply.status !== 404) {
      throw new Error('Could not download hill pages. Check your connection and resume.');
    }
    const page = reply.ok ? publicOfflineHill(parseJson(await reply.text()), slug) : basic;
    const text = JSON.stringify(page);
    const bytes = utf8Length(text);
    if (!page || bytes > MAX_PAGE_BYTES) throw new Error(`Could not read ${name}. Resume to try again.`);
    await this.assertActive();

    const { manifest } = this;
    if (manifest.textBytes + bytes > MAX_HILL_TEXT_BYTES) {
      throw new Error('Hill pages reached the storage limit. Choose a smaller area.');
    }
    const old = manifest.entries.get(slug);
    const file = old?.file ?? this.nextFile++;
    manifest.textBytes += bytes - (old?.bytes ?? 0);
    await atomicJson(pagePath(this.folder, file), text);
    manifest.entries.set(slug, {
      ...old,
      file,
      savedAt: Date.now(),
      bytes,
      basic: page.offlineBasic === true,
      contentVersion: CONTENT_VERSION,
    });
    manifest.saved = manifest.entries.size;
    if (manifest.saved % 10 === 0) await this.persist();
  }

  async savePhotos() {
    const { manifest } = this;
    for (const [slug, entry] of manifest.entries) {
      await this.assertActive();
      if (entry.photoBytes) continue;
      manifest.message = `Saving optional photos · ${manifest.photos} saved`;
      const page = await readPage(this.folder, slug, entry);
      const path = photoPath(this.folder, entry.file);
      entry.photoBytes = await savePhoto(page?.imageUrl, path, manifest.photoBytes, this.signal);
      recount(manifest);
      await this.persist();
    }
  }
}
