import { files } from '@/platform/files';
import { installsPackages, trustedNativeUpdateUrl } from './updateAddress';

export interface UpdateDownloadProgress {
  writtenBytes: number;
  /** 0 if the service doesn't send the size. */
  totalBytes: number;
}

const PACKAGE_URI = `${files.cache}scarrowden-update.apk`;

/** The path for the downloaded package, whether or not the file exists. */
export const getDownloadedApkUri = () => PACKAGE_URI;

export async function isDownloadedApkCached(): Promise<boolean> {
  return (await files.info(PACKAGE_URI)).size > 0;
}

/** Never rejects. */
export const cleanUpDownloadedApk = () => files.remove(PACKAGE_URI).catch(() => {});

/** Downloads the new version's package. Resolves to its path on the phone. */
export async function downloadUpdateApk(
  url: string,
  onProgress: (progress: UpdateDownloadProgress) => void,
  signal?: AbortSignal,
): Promise<string> {
  // The address is checked again here, because the app installs whatever it downloads.
  const address = installsPackages ? trustedNativeUpdateUrl(url, 'android', 'internal') : null;
  if (!address) throw new Error('Install the latest Scarrowden update to use in-app updates.');
  await cleanUpDownloadedApk();
  const { status, size } = await files.download(address, PACKAGE_URI, {
    signal,
    onProgress: (writtenBytes, totalBytes) => onProgress({ writtenBytes, totalBytes: totalBytes ?? 0 }),
  });
  if (status < 200 || status > 299) {
    // The downloaded file is an error page.
    await cleanUpDownloadedApk();
    throw new Error(`The update download was answered with ${status}.`);
  }
  if (size === 0) throw new Error('The downloaded update file is empty.');
  return PACKAGE_URI;
}
