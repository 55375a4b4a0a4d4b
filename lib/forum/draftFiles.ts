import { WEB_BASE_URL, webApi } from '@/lib/api/address';
import { normaliseSafeHttpsUrl } from '@/lib/api/links';
import { asObject } from '@/lib/api/read';
import { MAX_ACTIVITY_MEDIA_BYTES, MAX_GPX_UPLOAD_BYTES } from '@/lib/files/limits';
import type { ListedFile, PickedFile, PickedFiles } from '@/lib/files/pickedFiles';
import { uploadFile } from '@/lib/files/upload';
import { documents } from '@/platform/documents';
import { photos } from '@/platform/photos';

export const MAX_FORUM_FILES = 4;
const UPLOAD_TIMEOUT_MS = 60_000;
const PICTURE_TYPES = ['image/jpeg', 'image/png', 'image/webp'];

/** An uploaded file, as posts and replies refer to it. */
export interface UploadedFile {
  url: string;
  name: string;
  type: 'image' | 'gpx';
}

export type DraftFiles = PickedFiles<UploadedFile>;

const isPicture = ({ kind }: PickedFile) => kind !== undefined;
const typeOf = (file: PickedFile) =>
  file.type ?? (isPicture(file) ? 'image/jpeg' : 'application/octet-stream');

/** A draft holds up to four files, photos and route files together. */
export const FORUM_FILES = {
  max: MAX_FORUM_FILES,
  maxBytes: (file: PickedFile) => (isPicture(file) ? MAX_ACTIVITY_MEDIA_BYTES : MAX_GPX_UPLOAD_BYTES),
  accepts: (file: PickedFile) =>
    isPicture(file) ? PICTURE_TYPES.includes(typeOf(file)) : /\.gpx$/i.test(file.name ?? ''),
};

/** Resolves to an error message for the user, or to "". */
export async function choosePhotos(list: DraftFiles): Promise<string> {
  try {
    const refused = await list.choose(async (room) =>
      (await photos.pick({ max: room })).map((photo, index) => ({
        ...photo,
        name: photo.name ?? `forum-photo-${Date.now()}-${index + 1}.jpg`,
      })),
    );
    if (!refused || refused.unsuitable.length + refused.tooLarge.length === 0) return '';
    return 'One or more photos could not be added. Choose a JPG, PNG or WebP image no larger than 20 MB.';
  } catch {
    return 'The photo library could not be opened. Please try again.';
  }
}

export async function chooseGpx(list: DraftFiles): Promise<string> {
  try {
    const refused = await list.choose(() => documents.pick());
    if (refused?.unsuitable.length) return 'Choose a .gpx route file.';
    return refused?.tooLarge.length ? 'Choose a GPX file that is 25 MB or smaller.' : '';
  } catch {
    return 'The file picker could not be opened. Please try again.';
  }
}

async function upload(file: ListedFile): Promise<UploadedFile> {
  // Photos without a name got one when they were chosen.
  const name = file.name!;
  const part = { uri: file.uri, name, type: typeOf(file) };
  const reply = asObject(await uploadFile(webApi('/forum/upload'), part, file.keys, UPLOAD_TIMEOUT_MS));
  const { url, type, name: given } = asObject(reply.attachment);
  const isKnown = type === 'image' || type === 'gpx';
  if (typeof url !== 'string' || !isKnown || !normaliseSafeHttpsUrl(url, WEB_BASE_URL)) {
    throw new Error('Scarrowden did not return the uploaded attachment.');
  }
  return { url: url.slice(0, 4096), name: (typeof given === 'string' ? given : name).slice(0, 500), type };
}

/** Uploads the remaining files one after another. Stops at the first failure and throws it. */
export async function uploadDraftFiles(list: DraftFiles): Promise<UploadedFile[]> {
  await list.send(upload);
  return list.store.getState().files.flatMap(({ result }) => result ?? []);
}
