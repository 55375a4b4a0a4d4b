import { files } from '@/platform/files';
import { installsPackages, trustedNativeUpdateUrl } from './updateAddress';

export interface UpdateDownloadProgress {
  writtenBytes: number;
  /** 0 when the service doesn't tell. */
  totalBytes: number;
}

const PACKAGE_URI = `${files.cache}scarrowden-update.apk`;

/** Where a downloaded package lies, whether or not there is one. */
export const getDownloadedApkUri = () => PACKAGE_URI;

export async function isDownloadedApkCached(): Promise<boolean> {
  return (await files.info(PACKAGE_URI)).size > 0;
}

/** Never rejects. */
export const cleanUpDownloadedApk = () => files.remove(PACKAGE_URI).catch(() => {});

/** Fetches the new version's package and gives its place on the phone. */
export async function downloadUpdateApk(
  url: string,
  onProgress: (progress: UpdateDownloadProgress) => void,
  signal?: AbortSignal,
): Promise<string> {
  // What comes from here is going to be installed, so the address is looked at once more.
  const address = installsPackages ? trustedNativeUpdateUrl(url, 'android', 'internal') : null;
  if (!address) throw new Error('Install the latest Scarrowden update to use in-app updates.');
  await cleanUpDownloadedApk();
  const { status, size } = await files.download(address, PACKAGE_URI, {
    signal,
    onProgress: (writtenBytes, totalBytes) => onProgress({ writtenBytes, totalBytes: totalBytes ?? 0 }),
  });
  if (status < 200 || status > 299) {
    // An error page is no package.
    await cleanUpDownloadedApk();
    throw new Error(`The update download was answered with ${status}.`);
  }
  if (size === 0) throw new Error('The downloaded update file is empty.');
  return PACKAGE_URI;
}
