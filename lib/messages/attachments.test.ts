import { beforeEach, expect, test, vi } from 'vitest';
import { forgetAccount } from '@/lib/session/onAccountChange';
import { answerRequests } from '@/lib/testing/requests';
import { setAppState } from '@/platform/appState.node';
import { fakeMicrophone } from '@/platform/audio.node';
import { fakeCamera } from '@/platform/camera.node';
import { shownDialogs as told } from '@/platform/dialog.node';
import { files } from '@/platform/files';
import { fakePhotoLibrary } from '@/platform/photos.node';
import { secureStore } from '@/platform/secureStore';
import { attachFrom, takeInterruptedPick } from './attachmentPicker';
import { attachmentDisplayName, pendingFileFromPickerAsset } from './attachments';
import { draftOf } from './draft';
import { createVoiceRecorder, MAX_VOICE_NOTE_SECONDS } from './voiceNote';

beforeEach(async () => {
  await secureStore.set('api_token', 'token');
});

async function photo(name: string, size = 10) {
  const uri = files.cache + name;
  await files.write(uri, name);
  return { uri, name, type: 'image/jpeg', size };
}

test('a file waits until its message has been taken, and is uploaded once', async () => {
  const draft = draftOf('7');
  const uploads = answerRequests(() => ({ url: '/uploads/a', mediaType: 'image' }));
  const [first, second] = [await photo('a.jpg'), await photo('b.jpg')];
  draft.write('Look! ');
  await draft.attach(first);
  await draft.attach({ ...second, size: 26_214_401 });
  expect(told.at(-1)).toContain('Attachment too large');
  await vi.waitFor(async () => expect(await files.list(files.cache)).toEqual(['a.jpg']));

  await draft.send(async () => {
    draft.detach();
    return false;
  });
  // The chat has been left and opened again.
  expect(draftOf('7').store.getState()).toEqual({ text: 'Look! ', attachment: first, isSending: false });
  const post = vi.fn(async () => true);
  await Promise.all([draft.send(post), draft.send(post)]);
  expect(post.mock.calls).toEqual([[{ content: 'Look!', mediaUrl: '/uploads/a', mediaType: 'image' }]]);
  expect(uploads.taken()).toEqual(['POST /messages/upload']);
  expect(draft.store.getState()).toEqual({ text: '', attachment: null, isSending: false });
  await vi.waitFor(async () => expect(await files.list(files.cache)).toEqual([]));
});

test('an upload without an address is a failure, and everything stays until the account changes', async () => {
  const draft = draftOf('8');
  answerRequests(() => ({}));
  const file = await photo('a.jpg');
  await draft.attach(file);
  await expect(draft.send(async () => true)).rejects.toThrow('Could not upload the file.');
  expect(draft.store.getState().attachment).toEqual(file);
  forgetAccount();
  expect(draftOf('8').store.getState().attachment).toBeNull();
  await vi.waitFor(async () => expect(await files.list(files.cache)).toEqual([]));
});

test('a voice note ends when its chat is left, and waits to be sent; a very short one is dropped', async () => {
  vi.useFakeTimers();
  const notes: string[] = [];
  const recorder = createVoiceRecorder(({ name }) => notes.push(name));
  const phase = () => recorder.store.getState().phase;
  const leave = recorder.markOnScreen();
  await recorder.startVoiceRecording();
  expect([phase(), fakeMicrophone.isOpen]).toEqual(['recording', true]);
  await recorder.stopVoiceRecording();
  expect([phase(), fakeMicrophone.isOpen, notes.length]).toEqual(['idle', false, 0]);

  await recorder.startVoiceRecording();
  await vi.advanceTimersByTimeAsync(1000);
  leave();
  await vi.advanceTimersByTimeAsync(0);
  expect([phase(), fakeMicrophone.isOpen, notes.length]).toEqual(['idle', false, 1]);

  recorder.markOnScreen();
  await recorder.startVoiceRecording();
  await vi.advanceTimersByTimeAsync(1000);
  setAppState('background');
  await vi.advanceTimersByTimeAsync(0);
  setAppState('active');
  await recorder.startVoiceRecording();
  await vi.advanceTimersByTimeAsync(MAX_VOICE_NOTE_SECONDS * 1000);
  expect([phase(), fakeMicrophone.isOpen, notes.length]).toEqual(['idle', false, 3]);

  fakeMicrophone.isAllowed = false;
  await recorder.startVoiceRecording();
  expect([phase(), told.at(-1)]).toEqual(['idle', expect.stringContaining('Microphone access needed')]);
  vi.useRealTimers();
});

/** Android closes the app while the camera is open, so the cleanup after the pick never runs. */
async function closeAppDuringPick() {
  await secureStore.set('user_id', '5');
  fakeCamera.shot = new Error('The app was closed.');
  const remove = vi.spyOn(secureStore, 'remove').mockResolvedValue();
  await attachFrom('camera', draftOf('7'), '7');
  remove.mockRestore();
}

test('what was being picked when the phone closed the app reaches that chat, whichever is opened first', async () => {
  await closeAppDuringPick();
  fakeCamera.interrupted = { ...(await photo('shot.jpg')), kind: 'image' };
  await takeInterruptedPick();
  expect(draftOf('7').store.getState().attachment?.name).toBe('shot.jpg');

  // This one was meant for another part of the app.
  fakeCamera.interrupted = { ...(await photo('forum.jpg')), kind: 'image' };
  await takeInterruptedPick();
  expect(await files.list(files.cache)).toEqual(['shot.jpg']);
});

test('a video from the camera that is too large to send is kept in the photo library', async () => {
  const video = await photo('tarn.mp4', 26_214_401);
  fakeCamera.shot = { ...video, kind: 'video' };
  await attachFrom('camera', draftOf('7'), '7');
  expect(told.at(-1)).toContain('Attachment too large');
  expect(fakePhotoLibrary.kept).toEqual([video.uri]);

  await closeAppDuringPick();
  const next = await photo('summit.mp4', 26_214_401);
  fakeCamera.interrupted = { ...next, kind: 'video' };
  await takeInterruptedPick();
  expect(fakePhotoLibrary.kept).toEqual([video.uri, next.uri]);
});

test('files without a name or a type get them', () => {
  vi.useFakeTimers({ now: 5 });
  const named = (more: object) => pendingFileFromPickerAsset({ uri: 'x', kind: 'image', ...more });
  expect(named({})).toMatchObject({ name: 'photo_5.jpg', type: 'image/jpeg' });
  expect(named({ type: 'image/heif' }).name).toBe('photo_5.heic');
  expect(named({ kind: 'video' })).toMatchObject({ name: 'video_5.mp4', type: 'video/mp4' });
  vi.useRealTimers();
  expect(attachmentDisplayName('/uploads/High%20Spy.gpx')).toBe('High Spy.gpx');
  expect([attachmentDisplayName('/uploads/'), attachmentDisplayName('/%E0%A4%A')]).toEqual([
    'Attachment',
    'Attachment',
  ]);
});
