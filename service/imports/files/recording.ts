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

/** What a file of any kind holds. */
export interface FileRecording {
  name: string | null;
  /** In the words of the device. */
  sport: string | null;
  points: FilePoint[];
}

export const isOnEarth = (lat: number, lng: number) => Math.abs(lat) <= 90 && Math.abs(lng) <= 180;
