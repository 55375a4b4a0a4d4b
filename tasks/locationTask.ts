import { wait } from '@/lib/async';
import { location } from '@/platform/location';
import type {
  BackgroundLocationOptions,
  BackgroundUpdates,
  LocationPermission,
} from '@/platform/location.types';

export const LOCATION_TASK_NAME = 'scarrowden-background-location';

/** The options of the updates that go on with the screen off, for the activity's recording label and colour. */
export const backgroundLocationOptions = (label: string, color: string): BackgroundLocationOptions => ({
  accuracy: 'navigation',
  distanceIntervalM: 0,
  timeIntervalMs: 1000,
  notice: { title: `🟢 Recording — ${label}`, body: 'GPS active — tap for live stats', color },
  endWithApp: false,
  pauseAutomatically: false,
  showIndicator: true,
  activity: 'fitness',
});

interface StopOptions {
  attempts?: number;
  verificationDelayMs?: number;
  waitFn?: (ms: number) => Promise<unknown>;
}

/** True once the updates are stopped, false when they stay started whatever is done. */
export async function stopLocationSubscriptionAndVerify(
  updates: BackgroundUpdates,
  task: string,
  { attempts = 3, verificationDelayMs = 120, waitFn = wait }: StopOptions = {},
): Promise<boolean> {
  if (!(await updates.hasStarted(task))) return true;
  for (let left = Math.max(1, attempts); left > 0; left--) {
    await updates.stop(task);
    if (!(await updates.hasStarted(task))) return true;
    if (left > 1) await waitFn(Math.max(0, verificationDelayMs));
  }
  return false;
}

interface EnsureOptions {
  restartDelayMs?: number;
  waitFn?: (ms: number) => Promise<unknown>;
}

/** Leaves running updates alone unless told to restart them; rejects when they don't stop or don't start. */
export async function ensureLocationSubscription(
  updates: BackgroundUpdates,
  task: string,
  taskOptions: BackgroundLocationOptions,
  forceRestart = false,
  { restartDelayMs = 500, waitFn = wait }: EnsureOptions = {},
): Promise<'already-running' | 'restarted' | 'started'> {
  const wasStarted = await updates.hasStarted(task);
  if (wasStarted && !forceRestart) return 'already-running';
  if (wasStarted) {
    if (!(await stopLocationSubscriptionAndVerify(updates, task, { waitFn }))) {
      throw new Error('Background location subscription did not stop');
    }
    if (restartDelayMs > 0) await waitFn(restartDelayMs);
  }
  await updates.start(task, taskOptions);
  if (!(await updates.hasStarted(task))) throw new Error('Background location subscription did not start');
  return wasStarted ? 'restarted' : 'started';
}

export const shouldStartForegroundLocationFallback = (recovery: {
  forceRestart: boolean;
  restartAttempts: number;
  alreadyWatching: boolean;
}) => recovery.forceRestart && recovery.restartAttempts >= 2 && !recovery.alreadyWatching;

/** Android lets its user allow an approximate position only, which may be kilometres off. */
export function hasRecordingAccuracy(
  platform: string,
  permission: LocationPermission | null | undefined,
): boolean {
  if (!permission?.granted) return false;
  return platform !== 'android' || (permission.accuracy ?? 'fine') === 'fine';
}

/** No answer is no reason to worry. */
export const locationServicesNeedAttention = (enabled: boolean | null | undefined) => enabled === false;

export const isBackgroundAvailable = location.backgroundAvailable;
