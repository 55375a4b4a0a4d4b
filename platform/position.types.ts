import type { LocationFix } from './location.types';

export interface PlaceName {
  name?: string;
  district?: string;
  city?: string;
  subregion?: string;
}

export interface Position {
  /**
   * Gets the phone's position. "balanced" is accurate to a few hundred metres, but fast and easy on the
   * battery. "high" never shows the phone's dialog about location settings. This may never settle, so give it
   * a time limit. Rejects without permission, or if the phone can't find its position.
   */
  current(accuracy: 'best' | 'high' | 'balanced'): Promise<LocationFix>;
  /** The phone's last known position, or null if there is none within these limits. */
  lastKnown(limits: { maxAgeMs: number; requiredAccuracyM: number }): Promise<LocationFix | null>;
  /** The names of a place, most likely first. Always empty in a browser. */
  placeNames(at: { latitude: number; longitude: number }): Promise<PlaceName[]>;
}
