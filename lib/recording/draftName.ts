/** The name field of a walk that is about to be saved. */
export interface DraftName {
  /** What the user typed; null while the suggestion is used. */
  typed: string | null;
  suggestion: string;
  /** The draft name and activity type that the suggestion was made from. */
  draftName: string;
  typeLabel: string;
}

export const newDraftName = (draftName: string, typeLabel: string): DraftName => ({
  typed: null,
  suggestion: draftName,
  draftName,
  typeLabel,
});

/** Uses a new suggestion when it arrives, and updates an activity type at the start of the name. */
export function withSuggestion(name: DraftName, draftName: string, typeLabel: string): DraftName {
  if (name.draftName === draftName && name.typeLabel === typeLabel) return name;
  const suggestion = name.draftName === draftName ? name.suggestion : draftName;
  const followed = suggestion.startsWith(name.typeLabel)
    ? typeLabel + suggestion.slice(name.typeLabel.length)
    : suggestion;
  return { typed: name.typed, suggestion: followed, draftName, typeLabel };
}

export const shownName = ({ typed, suggestion }: DraftName): string => typed ?? suggestion;

/** A walk is never saved without a name. */
export const savedName = (name: DraftName): string => shownName(name).trim() || name.suggestion;
