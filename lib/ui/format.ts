/** Rounds halves up, and never gives -0, which would show as "-0". */
export const roundHalfUp = (value: number): number => Math.floor(value + 0.5) + 0;

const two = (value: number) => String(value).padStart(2, '0');

/** 59 gives "00:59", 3600 gives "1:00:00". */
export function formatTime(totalSeconds: number): string {
  const seconds = Math.max(0, Math.floor(totalSeconds));
  const hours = Math.floor(seconds / 3600);
  const rest = `${two(Math.floor(seconds / 60) % 60)}:${two(seconds % 60)}`;
  return hours > 0 ? `${hours}:${rest}` : rest;
}

/** 850 gives "850m", 1500 gives "1.50km". */
export const formatDist = (metres: number): string =>
  metres < 1000 ? `${roundHalfUp(metres)}m` : `${(metres / 1000).toFixed(2)}km`;

/** Below a megabyte in whole kilobytes, else in megabytes with one decimal. */
export const formatBytes = (bytes: number): string =>
  bytes >= 1_048_576 ? `${(bytes / 1_048_576).toFixed(1)} MB` : `${Math.max(0, Math.round(bytes / 1024))} KB`;
