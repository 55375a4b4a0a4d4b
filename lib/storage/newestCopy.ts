interface Copy {
  kind: string;
  savedAt: number;
}

/** The newest copy, or null if none has a valid time. If two are equally old, the kind listed first wins. */
export function newestCopy<Candidate extends Copy>(
  candidates: readonly Candidate[],
  kinds: readonly Candidate['kind'][],
): Candidate | null {
  const [newest = null] = candidates
    .filter(({ savedAt }) => Number.isFinite(savedAt))
    .sort((a, b) => b.savedAt - a.savedAt || kinds.indexOf(a.kind) - kinds.indexOf(b.kind));
  return newest;
}
