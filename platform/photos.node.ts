import type { LibraryPhoto, PhotoChoice, Photos, PickedPhoto } from './photos.types';

/** The phone's pictures as a test wants them. */
export const library = {
  /** What the user chooses next; an error when the picker doesn't open. */
  choice: [] as PickedPhoto[] | Error,
  /** What the picker was last asked for. */
  asked: undefined as PhotoChoice | undefined,
  isAllowed: true,
  /** What the user says when asked for leave to look. */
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
