import type { LibraryPhoto, PhotoChoice, Photos, PickedPhoto } from './photos.types';

/** Lets a test control the photo library. */
export const fakePhotoLibrary = {
  /** What the user picks next. An error if the picker doesn't open. */
  choice: [] as PickedPhoto[] | Error,
  /** The options of the app's last call. */
  asked: undefined as PhotoChoice | undefined,
  isAllowed: true,
  /** The user's answer when asked for permission. */
  answer: true,
  taken: [] as LibraryPhoto[],
  /** The addresses of files that the app has added. */
  kept: [] as string[],
};

export const photos = {
  async pick(choice) {
    fakePhotoLibrary.asked = choice;
    if (fakePhotoLibrary.choice instanceof Error) throw fakePhotoLibrary.choice;
    return fakePhotoLibrary.choice;
  },
  hasLibrary: true,
  permission: async () => fakePhotoLibrary.isAllowed,
  async requestPermission() {
    fakePhotoLibrary.isAllowed = fakePhotoLibrary.answer;
    return fakePhotoLibrary.isAllowed;
  },
  takenBetween: async ({ from, to, max, kinds = ['image'] }) =>
    fakePhotoLibrary.isAllowed
      ? fakePhotoLibrary.taken
          .filter(
            ({ kind, creationTime }) => kinds.includes(kind) && creationTime! > from && creationTime! < to,
          )
          .slice(0, max)
      : [],
  keep: async (uri) => void fakePhotoLibrary.kept.push(uri),
} satisfies Photos;
