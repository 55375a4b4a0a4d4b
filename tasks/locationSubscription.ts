import { wait } from '@/lib/async';
import type {
  BackgroundLocationOptions,
  BackgroundUpdates,
  LocationPermission,
} from '@/platform/location.types';

/** The options of the updates that go on with the screen off, for the activity's recording label and colour. */
export const backgroundLocationOptions = (label: string, color: string): BackgroundLocationOptions => ({
  distanceIntervalM: 0,
  timeIntervalMs: 1000,
  notice: { title: `🟢 Recording — ${label}`, body: 'GPS active — tap for live stats', color },
  endWithApp: false,
  pauseAutomatically: false,
  showIndicator: true,
});

/** True once the updates are stopped, false when they stay started whatever is done. */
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
 * Starts the updates, or restarts them when told to. Rejects when they don't start. It never stops them first: if the
 * phone were locked before the new start, nothing more would be recorded.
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

/** Android lets its user allow an approximate position only, which may be kilometres off. */
export const hasRecordingAccuracy = (permission: LocationPermission | null): boolean =>
  permission?.granted === true && (permission.accuracy ?? 'fine') === 'fine';

/** A phone that gives no answer counts as fine. */
export const locationServicesNeedAttention = (enabled: boolean | null) => enabled === false;
