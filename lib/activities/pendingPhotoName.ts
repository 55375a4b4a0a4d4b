/**
 * A photo that has failed this often holds up no others any more. To save mobile data, the app waits an hour before it
 * tries it again, and an hour longer after each further failure.
 */
const MANY_FAILURES = 3;
/** Give up after this many. The waits add up to ten days, and an activity can be restored from the bin for seven. */
const MAX_FAILURES = 25;
const HOUR_MS = 3_600_000;

const PHOTO_TYPES = new Map([
  ['png', 'image/png'],
  ['webp', 'image/webp'],
  ['heic', 'image/heic'],
  ['heif', 'image/heif'],
]);

/**
 * The name of a file in the folder says everything about it. "42-03-1-1798876800000.jpg" is photo number 3 of
 * activity 42. Its upload has failed once, at the time that follows. "42-179887680000001-0~video_mp4~tarn.mp4" also
 * has the type and name to send. Files without them are photos.
 */
const FILE_NAME = /^((\d+)-(\d+))(?:-(\d+))?(?:-(\d+))?(~([^_~]+)_?([^~]*)~(.+)|\.(\w+))$/;

export interface PendingPhoto {
  activityId: string;
  number: number;
  /** The idempotency key. It stays the same until the photo has arrived. */
  key: string;
  /** Where the file is kept. */
  address: string;
  /** Whether it has failed `MANY_FAILURES` times. */
  failsOften: boolean;
  /** Whether to try again without being asked. */
  isDue: boolean;
  /** Its address after another failure. Null if this was the last try. */
  nextAddress: string | null;
  name: string;
  type: string;
}

export function readFileName(folder: string, fileName: string): PendingPhoto | null {
  const [, key, activityId, number, failed, failedAt, ending, kind, format, name, extension = ''] =
    FILE_NAME.exec(fileName) ?? [];
  if (!key || !activityId) return null;
  const now = Date.now();
  const failures = Number(failed ?? 0);
  const waitMs = Math.max(0, failures + 1 - MANY_FAILURES) * HOUR_MS;
  return {
    activityId,
    number: Number(number),
    key,
    address: folder + fileName,
    failsOften: failures >= MANY_FAILURES,
    // If the phone's clock was set back, the failure may seem to be in the future.
    isDue: Math.abs(now - Number(failedAt ?? 0)) >= waitMs,
    nextAddress: failures + 1 < MAX_FAILURES ? `${folder}${key}-${failures + 1}-${now}${ending}` : null,
    name: name ?? `photo_${now}_${Number(number)}.${extension}`,
    type: name ? [kind, format].filter(Boolean).join('/') : (PHOTO_TYPES.get(extension) ?? 'image/jpeg'),
  };
}

export interface PhotoToUpload {
  uri: string;
  /** The name and type to send. Photos without them get both from the ending of their address. */
  sendAs?: { name: string; type: string };
  /** Sets the order. A photo that is added again with its number, such as after a crash, still arrives only once. */
  number: number;
}

export function fileNameOf(activityId: string | number, { uri, number, sendAs }: PhotoToUpload) {
  const start = `${activityId}-${String(number).padStart(2, '0')}-0`;
  if (sendAs) {
    const plain = (text: string) => text.replace(/[^\w.-]/g, '_');
    return `${start}~${plain(sendAs.type)}~${plain(sendAs.name).slice(-100)}`;
  }
  const [, extension = 'jpg'] = /\.([a-z\d]+)$/.exec(uri.replace(/[?#].*$/s, '').toLowerCase()) ?? [];
  return `${start}.${extension}`;
}
