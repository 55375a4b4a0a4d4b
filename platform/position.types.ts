import type { LocationFix } from './location.types';

export interface PlaceName {
  name?: string;
  district?: string;
  city?: string;
  subregion?: string;
}

export interface Position {
  /**
   * Where the phone is. "balanced" is good to some hundred metres, quicker, and spares the battery; "high" never has the
   * phone ask about its location settings. May take for ever: give it a limit. Rejects without leave or signal.
   */
  current(accuracy: 'best' | 'high' | 'balanced'): Promise<LocationFix>;
  /** A position that the phone has still in mind, no older and no rougher than that; null when there is none. */
  lastKnown(limits: { mostAgeMs: number; mostMetres: number }): Promise<LocationFix | null>;
  /** What the phone calls a place, the likeliest first. Browsers know no names. */
  placeNames(at: { latitude: number; longitude: number }): Promise<PlaceName[]>;
}
