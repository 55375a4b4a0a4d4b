import { currentAccountScopedStorageKey, readStored } from '@/lib/storage/accountKeys';
import { deleteTemporaryCacheFile } from '@/lib/storage/temporaryFiles';
import { showPermissionSettingsAlert } from '@/lib/ui/phoneSettings';
import { camera } from '@/platform/camera';
import { dialog } from '@/platform/dialog';
import { documents } from '@/platform/documents';
import { photos } from '@/platform/photos';
import type { PickedPhoto } from '@/platform/photos.types';
import { secureStore } from '@/platform/secureStore';
import { isSmallEnough, type PendingChatAttachment, pendingFileFromPickerAsset } from './attachments';
import { type Draft, draftOf } from './draft';

const KINDS = ['image', 'video'] as const;
const MAX_VIDEO_SECONDS = 60;

/**
 * Turns what the camera took into an attachment. A film that is too large to send exists nowhere else, so it is added
 * to the phone's photo library.
 */
async function attachmentFromCamera(taken: PickedPhoto): Promise<PendingChatAttachment> {
  const attachment = pendingFileFromPickerAsset(taken);
  if (!(await isSmallEnough(attachment))) await photos.keep(attachment.uri).catch(() => {});
  return attachment;
}

async function launchCamera(): Promise<PendingChatAttachment | null> {
  if (!(await camera.requestPermission())) {
    const text = 'Allow camera access in your device Settings to take photos and videos.';
    void showPermissionSettingsAlert('Camera access needed', text);
    return null;
  }
  const taken = await camera.take({ kinds: KINDS, maxSeconds: MAX_VIDEO_SECONDS });
  return taken && attachmentFromCamera(taken);
}

async function launchGallery(): Promise<PendingChatAttachment | null> {
  const [chosen] = await photos.pick({ kinds: KINDS });
  return chosen ? pendingFileFromPickerAsset(chosen) : null;
}

async function pickFile(): Promise<PendingChatAttachment | null> {
  const [chosen] = await documents.pick();
  return chosen ? { ...chosen, type: chosen.type ?? 'application/octet-stream' } : null;
}

const SOURCES = {
  camera: { open: launchCamera, failure: 'Could not open camera.' },
  library: { open: launchGallery, failure: 'Could not open photo library.' },
  files: { open: pickFile, failure: 'Could not open file picker.' },
};

export type AttachmentSource = keyof typeof SOURCES;

const pickKey = () => currentAccountScopedStorageKey('interrupted-pick').catch(() => null);

/**
 * Remembers which chat has opened a picker. Android may close the app while the picker is open, and only this
 * chat may receive the picked file afterwards.
 */
async function notePick(conversationId: string | null) {
  const key = await pickKey();
  if (!key) return;
  await (conversationId ? secureStore.set(key, conversationId) : secureStore.remove(key)).catch(() => {});
}

export async function attachFrom(source: AttachmentSource, draft: Draft, conversationId: string) {
  const { open, failure } = SOURCES[source];
  try {
    await notePick(conversationId);
    const chosen = await open();
    if (chosen) await draft.attach(chosen);
  } catch {
    void dialog.tell('Error', failure);
  } finally {
    await notePick(null);
  }
}

/**
 * Attaches the picture that the user was picking when Android closed the app to the chat that it was meant for,
 * whichever chat opens first: a photo from the camera exists nowhere else. What was picked for the forum or a group is
 * deleted, because nothing waits for it any more.
 */
export async function takeInterruptedPick() {
  const picked = await camera.recoverInterrupted().catch(() => null);
  const key = await pickKey();
  const wantedBy = key && (await readStored(key));
  if (wantedBy) await notePick(null);
  if (!picked) return;
  // If it was picked from the photo library, a large film is there twice now. That is better than losing one.
  if (wantedBy) await draftOf(wantedBy).attach(await attachmentFromCamera(picked));
  else await deleteTemporaryCacheFile(picked.uri);
}
