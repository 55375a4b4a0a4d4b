import { wait } from '@/lib/async';
import type {
  BackgroundLocationOptions,
  BackgroundUpdates,
  LocationPermission,
} from '@/platform/location.types';

/** Options for updates that continue with the screen off. The label and colour are for Android's notice. */
export const backgroundLocationOptions = (label: string, color: string): BackgroundLocationOptions => ({
  distanceIntervalM: 0,
  timeIntervalMs: 1000,
  notice: { title: `🟢 Recording — ${label}`, body: 'GPS active — tap for live stats', color },
  endWithApp: false,
  pauseAutomatically: false,
  showIndicator: true,
});

/** Stops the updates. Returns false if they are still running after all attempts. */
export async function stopLocationSubscriptionAndVerify(
  updates: BackgroundUpdates,
  task: string,
  { attempts = 3, verificationDelayMs = 120, waitFn = wait } = {},
): Promise<boolean> {
  if (!(await updates.hasStarted(task))) return true;
  for (let left = attempts; left > 0; left--) {
    await updates.stop(task);
    if (!(await updates.hasStarted(task))) return true;
    if (left > 1) await waitFn(verificationDelayMs);
  }
  return false;
}

/**
 * Starts the updates, or restarts them if `forceRestart` is set. Rejects if they don't start. Never stops
 * them first: if the phone were locked in between, nothing more would be recorded.
 */
export async function ensureLocationSubscription(
  updates: BackgroundUpdates,
  task: string,
  options: BackgroundLocationOptions,
  forceRestart = false,
): Promise<'already-running' | 'restarted' | 'started'> {
  const wasStarted = await updates.hasStarted(task);
  if (wasStarted && !forceRestart) return 'already-running';
  await updates.start(task, options);
  if (!(await updates.hasStarted(task))) throw new Error('Background location subscription did not start');
  return wasStarted ? 'restarted' : 'started';
}

/** On Android, the user can allow only an approximate position, which may be kilometres off. */
export const hasRecordingAccuracy = (permission: LocationPermission | null): boolean =>
  permission?.granted === true && (permission.accuracy ?? 'fine') === 'fine';

/** If the phone gives no answer, assume that location services are on. */
export const locationServicesNeedAttention = (enabled: boolean | null) => enabled === false;
