/** A point of somebody else's recording. */
export interface FilePoint {
  lat: number;
  lng: number;
  ele: number | null;
  /** Milliseconds since the epoch; null in files of planned routes. */
  time: number | null;
  /** Beats a minute. */
  hr?: number;
  /** Nothing was recorded between the point before and this one. */
  segmentBreak?: true;
}

/** A track, a route or an activity of a file of any kind. */
export interface FileRecording {
  name: string | null;
  /** In the words of the device. */
  sport: string | null;
  points: FilePoint[];
}

export const newRecording = (): FileRecording => ({ name: null, sport: null, points: [] });

export const isOnEarth = (lat: number, lng: number) => Math.abs(lat) <= 90 && Math.abs(lng) <= 180;

/** Several recordings as one, with gaps between them. */
export const joined = (recordings: readonly FileRecording[]): FileRecording => ({
  name: recordings.find(({ name }) => name)?.name ?? null,
  sport: recordings.find(({ sport }) => sport)?.sport ?? null,
  points: recordings
    .filter(({ points }) => points.length > 0)
    .flatMap(({ points: [first, ...rest] }, at) => [
      at > 0 ? { ...first!, segmentBreak: true as const } : first!,
      ...rest,
    ]),
});

const NEW_OUTING_AFTER_MS = 12 * 60 * 60_000;

/** The recordings of a file by outing: loggers write those of many days one after the other. */
export function outingsOf(recordings: readonly FileRecording[]): FileRecording[] {
  const outings: FileRecording[][] = [];
  let endMs = Number.NaN;
  for (const recording of recordings) {
    const times = recording.points.flatMap(({ time }) => time ?? []);
    const isLater = Math.abs((times[0] ?? Number.NaN) - endMs) > NEW_OUTING_AFTER_MS;
    if (isLater || outings.length === 0) outings.push([]);
    outings.at(-1)!.push(recording);
    endMs = times.at(-1) ?? endMs;
  }
  return outings.map(joined);
}

/** Gives every point a time, in their order. Where the file has none, all get the one that is handed in. */
export function trackOf({ points }: Pick<FileRecording, 'points'>, otherwiseMs: number) {
  let latest = points.find(({ time }) => time !== null)?.time ?? otherwiseMs;
  return points.map(({ time, ...point }) => {
    // Clocks are set right on the way.
    latest = Math.max(latest, time ?? latest);
    return { ...point, time: latest };
  });
}
