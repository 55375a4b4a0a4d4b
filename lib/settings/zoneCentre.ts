import { readNumber } from '@/lib/api/read';
import { getCurrentPositionWithTimeout } from '@/lib/position';
import { dialog } from '@/platform/dialog';
import { location } from '@/platform/location';
import { position } from '@/platform/position';

const MAX_AGE_MS = 120_000;
const ROUGHEST_M = 200;

/** The phone's position, for the centre of a privacy zone. Null if the user doesn't allow access. */
export async function findZoneCentre(radius: string) {
  const { granted } = await location.requestPermission();
  if (!granted) {
    await dialog.tell(
      'Location not allowed',
      'Allow location access to use your current position, or enter the coordinates manually.',
    );
    return null;
  }
  // If the position is less accurate than the zone's radius, the user's home could lie outside the zone.
  const requiredAccuracyM = Math.min(ROUGHEST_M, readNumber(radius) || ROUGHEST_M);
  const fix =
    (await position.lastKnown({ maxAgeMs: MAX_AGE_MS, requiredAccuracyM }).catch(() => null)) ??
    (await getCurrentPositionWithTimeout('balanced'));
  // If the user allows only approximate location, the position may be kilometres away.
  if ((fix.coords.accuracy ?? 0) > ROUGHEST_M) {
    throw new Error(
      'Your phone only knows roughly where you are, so the zone could miss your home. Allow precise location, try again outside or enter the coordinates manually.',
    );
  }
  return fix.coords;
}
