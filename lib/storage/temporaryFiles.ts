import { files } from '@/platform/files';

function segmentsOf(path: string): string[] {
  try {
    return decodeURIComponent(path).split('/');
  } catch {
    return [];
  }
}

/** Whether an address is a file inside the app's cache folder, where pickers and downloads leave their copies. */
export function isTemporaryCacheFile(address: string | null | undefined): boolean {
  if (!address || !files.cache) return false;
  const folder = files.cache.endsWith('/') ? files.cache : `${files.cache}/`;
  if (!address.startsWith(folder)) return false;
  // ".." would lead out of the folder again, also if written as "%2e%2e".
  const segments = segmentsOf(address.slice(folder.length));
  return Boolean(segments.at(-1)) && !segments.includes('.') && !segments.includes('..');
}

// A file chosen in a browser has a "blob:" address, which has to be released. `files.remove` does that, too.
const isChosenInBrowser = (address: string) => address.startsWith('blob:');

/** Removes a temporary copy. Files elsewhere, such as the photo library's own, are never touched. */
export async function deleteTemporaryCacheFile(address: string | null | undefined): Promise<void> {
  if (!address) return;
  if (isTemporaryCacheFile(address) || isChosenInBrowser(address))
    await files.remove(address).catch(() => {});
}

export async function deleteTemporaryCacheFiles(
  addresses: Iterable<string | null | undefined>,
): Promise<void> {
  await Promise.all(Array.from(addresses, deleteTemporaryCacheFile));
}
