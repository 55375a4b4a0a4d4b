/** Which hills of a list are shown, by what the user has climbed. */
export type SummitMode = 'all' | 'summited' | 'remaining';

export const isInMode = (mode: SummitMode, isSummited: boolean): boolean =>
  mode === 'all' || isSummited === (mode === 'summited');
