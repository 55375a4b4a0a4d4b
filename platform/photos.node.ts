import type { Photos, PickedPhoto } from './photos.types';

/** The phone's pictures as a test wants them. */
export const library = {
  /** What the user chooses next; an error when the picker doesn't open. */
  choice: [] as PickedPhoto[] | Error,
  /** How many the picker was last told to allow. */
  most: 0,
  taken: [] as { uri: string; atMs: number }[],
};

export const photos = {
  async pick(most) {
    library.most = most;
    if (library.choice instanceof Error) throw library.choice;
    return library.choice;
  },
  takenBetween: async (fromMs, toMs, most) =>
    library.taken
      .filter(({ atMs }) => atMs > fromMs && atMs < toMs)
      .slice(0, most)
      .map(({ uri }) => uri),
} satisfies Photos;
