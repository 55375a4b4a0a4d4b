interface Copy {
  kind: string;
  savedAt: number;
}

/** The newest of a file's copies; of equally old ones that whose kind is named first. Null when none has a time. */
export function newestCopy<Candidate extends Copy>(
  candidates: readonly Candidate[],
  kinds: readonly Candidate['kind'][],
): Candidate | null {
  const [newest = null] = candidates
    .filter(({ savedAt }) => Number.isFinite(savedAt))
    .sort((a, b) => b.savedAt - a.savedAt || kinds.indexOf(a.kind) - kinds.indexOf(b.kind));
  return newest;
}
