/** A point of an imported file. */
export interface FilePoint {
  lat: number;
  lng: number;
  ele: number | null;
  /** Milliseconds since the epoch; null in files of planned routes. */
  time: number | null;
  /** Heart rate in beats per minute. */
  hr?: number;
  /** The recording has a gap between the previous point and this one. */
  segmentBreak?: true;
}

/** One track, route or activity of an imported file. */
export interface FileRecording {
  name: string | null;
  /** The device's own word for it. */
  sport: string | null;
  points: FilePoint[];
}

export const newRecording = (): FileRecording => ({ name: null, sport: null, points: [] });

/** Some devices write zeros until they know their position. That place is far out in the Atlantic. */
export const isOnEarth = (lat: number, lng: number) =>
  Math.abs(lat) <= 90 && Math.abs(lng) <= 180 && (lat !== 0 || lng !== 0);

/** Joins recordings into one, with a gap between them. */
export const joinRecordings = (recordings: readonly FileRecording[]): FileRecording => ({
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

/** Groups the recordings of a file by outing. GPS loggers put the recordings of many days into one file. */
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
  return outings.map(joinRecordings);
}

/** Gives every point a time, never earlier than the one before. Files without times get `otherwiseMs`. */
export function trackOf({ points }: Pick<FileRecording, 'points'>, otherwiseMs: number) {
  let latest = points.find(({ time }) => time !== null)?.time ?? otherwiseMs;
  return points.map(({ time, ...point }) => {
    // The device may have set its clock back during the recording.
    latest = Math.max(latest, time ?? latest);
    return { ...point, time: latest };
  });
}
