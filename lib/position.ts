import { position } from '@/platform/position';
import { withTimeout } from './async';

const DEFAULT_LOCATION_FIX_TIMEOUT_MS = 12_000;

/** The phone's position, or a failure whose message can be shown when none comes in time. */
export async function getCurrentPositionWithTimeout(
  accuracy: 'best' | 'high' | 'balanced',
  limitMs = DEFAULT_LOCATION_FIX_TIMEOUT_MS,
) {
  const fix = await withTimeout(position.current(accuracy), limitMs, null);
  if (fix) return fix;
  throw new Error(
    'Scarrowden could not get a GPS fix in time. Try again outside or choose a point manually.',
  );
}
