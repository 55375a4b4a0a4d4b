import type { Device, Fix } from './device';
import { type expoModule, NativeError } from './expoModule';
import type { Permissions } from './permissions';

const EVENT = 'TaskManager.executeTask';

/**
 * Plays the phone's location services, and the background task that gets positions even with the display off.
 */
export function createLocation(
  { locationTasks }: Device,
  permissions: Permissions,
  isInFront: () => boolean,
) {
  const running = new Map<number, () => void>();
  let batches = 0;

  const withAccuracy = (permission: ReturnType<Permissions['read']>) => ({
    ...permission,
    android: { accuracy: permission.granted ? 'fine' : 'none' },
  });

  return {
    modules: {
      ExpoLocation: {
        getForegroundPermissionsAsync: async () => withAccuracy(permissions.read('location')),
        requestForegroundPermissionsAsync: async () => withAccuracy(permissions.ask('location')),
        getBackgroundPermissionsAsync: async () => permissions.read('background'),
        requestBackgroundPermissionsAsync: async () => permissions.ask('background'),
        hasServicesEnabledAsync: async () => true,
        /** Never resolves. Positions arrive only when a test sends them. */
        getCurrentPositionAsync: () => new Promise(() => {}),
        async startLocationUpdatesAsync(task: string) {
          if (!permissions.read('location').granted)
            throw new NativeError('ERR_LOCATION_UNAUTHORIZED', 'Not authorized to use location services');
          if (!isInFront())
            throw new NativeError('ERR_FOREGROUND_SERVICE', 'No foreground service from the background');
          locationTasks.add(task);
        },
        async stopLocationUpdatesAsync(task: string) {
          if (!locationTasks.delete(task)) throw new NativeError('ERR_TASK_NOT_FOUND', `No task ${task}`);
        },
        hasStartedLocationUpdatesAsync: async (task: string) => locationTasks.has(task),
      },
      ExpoTaskManager: {
        EVENT_NAME: EVENT,
        notifyTaskFinishedAsync: async (_: string, { eventId }: { eventId: number }) =>
          running.get(eventId)?.(),
      },
    },
    /** Sends positions to the app's background task and waits until the task has finished. */
    async deliver(taskManager: ReturnType<typeof expoModule>, fixes: Fix[]) {
      const [taskName] = locationTasks;
      if (!taskName) throw new Error('The app asks for no positions');
      const eventId = ++batches;
      const done = new Promise<void>((resolve) => running.set(eventId, resolve));
      taskManager.emit(EVENT, {
        data: { locations: fixes },
        error: null,
        executionInfo: { eventId, taskName },
      });
      await done;
      running.delete(eventId);
    },
  };
}
