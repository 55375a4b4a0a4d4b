/** Filters hills by whether the user has summited them. */
export type SummitMode = 'all' | 'summited' | 'remaining';

export const matchesSummitMode = (mode: SummitMode, isSummited: boolean): boolean =>
  mode === 'all' || isSummited === (mode === 'summited');
