export interface PickedPhoto {
  /** A copy in the app's cache folder, for whoever picks it to remove. */
  uri: string;
  /** Bytes, when the phone tells. */
  size?: number;
}

export interface Photos {
  /** What the user chooses from the library; nothing when they cancel. The phone may let them choose more. */
  pick(most: number): Promise<PickedPhoto[]>;
  /**
   * Addresses of the photos taken in a span of time, the first ones first. None without leave to look, which isn't
   * asked for. Rejects where there is no library to look into.
   */
  takenBetween(fromMs: number, toMs: number, most: number): Promise<string[]>;
}
