import { asNonEmptyText, asObject } from '@/lib/api/read';
import { profileChanged } from '@/lib/changes/profileChanged';
import { activityMediaIsTooLarge } from '@/lib/files/limits';
import { fetchJsonAsUser } from '@/lib/session/asUser';
import { deleteTemporaryCacheFile } from '@/lib/storage/temporaryFiles';
import { dialog } from '@/platform/dialog';
import { appendFile } from '@/platform/formFile';
import { photos } from '@/platform/photos';

const EXTENSIONS = new Map([
  ['image/jpeg', 'jpg'],
  ['image/png', 'png'],
  ['image/webp', 'webp'],
  ['image/gif', 'gif'],
]);

const UPLOAD_LIMIT_MS = 60_000;

/**
 * Lets the user choose a profile photo and uploads it. Resolves to its address, or to null if they chose none
 * or the file can't be used.
 */
export async function pickAvatar(): Promise<string | null> {
  const [photo] = await photos.pick({ square: true, quality: 0.8 });
  if (!photo) return null;
  const { uri, size } = photo;
  try {
    const type = photo.type === 'image/jpg' || !photo.type ? 'image/jpeg' : photo.type;
    const extension = EXTENSIONS.get(type);
    if (!extension) {
      await dialog.tell('Unsupported photo', 'Choose a JPG, PNG, WebP or GIF image.');
      return null;
    }
    if (await activityMediaIsTooLarge(uri, size)) {
      await dialog.tell('Photo too large', 'Choose a profile photo that is 20 MB or smaller.');
      return null;
    }
    const body = new FormData();
    await appendFile(body, 'file', {
      uri,
      type,
      name: photo.name ?? `scarrowden-profile-${Date.now()}.${extension}`,
    });
    const request = { method: 'POST', body, timeoutMs: UPLOAD_LIMIT_MS };
    const imageUrl = asNonEmptyText(
      asObject(await fetchJsonAsUser('/account/avatar', request)).imageUrl,
      4096,
    );
    if (!imageUrl) throw new Error('The uploaded photo response was invalid.');
    profileChanged.emit();
    return imageUrl;
  } finally {
    await deleteTemporaryCacheFile(uri);
  }
}
