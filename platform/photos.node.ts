import type { LibraryPhoto, PhotoChoice, Photos, PickedPhoto } from './photos.types';

/** Lets a test control the photo library. */
export const library = {
  /** What the user picks next. An error if the picker doesn't open. */
  choice: [] as PickedPhoto[] | Error,
  /** The options of the app's last call. */
  asked: undefined as PhotoChoice | undefined,
  isAllowed: true,
  /** The user's answer when asked for permission. */
  answer: true,
  taken: [] as LibraryPhoto[],
};

export const photos = {
  async pick(choice) {
    library.asked = choice;
    if (library.choice instanceof Error) throw library.choice;
    return library.choice;
  },
  hasLibrary: true,
  permission: async () => library.isAllowed,
  async requestPermission() {
    library.isAllowed = library.answer;
    return library.isAllowed;
  },
  takenBetween: async ({ from, to, most, kinds = ['image'] }) =>
    library.isAllowed
      ? library.taken
          .filter(
            ({ kind, creationTime }) => kinds.includes(kind) && creationTime! > from && creationTime! < to,
          )
          .slice(0, most)
      : [],
} satisfies Photos;
