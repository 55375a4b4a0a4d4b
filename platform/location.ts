import * as Location from 'expo-location';
import { build } from './build';
import type { LocationBatch, LocationFix, LocationPermission, LocationService } from './location.types';
import { seaLevelAt } from './seaLevel';

type TaskManager = typeof import('expo-task-manager');

/** Null in Expo Go, which has no background tasks, and in builds without the module. */
function loadTaskManager(): TaskManager | null {
  if (build.isDevelopmentHost) return null;
  try {
    return require('expo-task-manager');
  } catch {
    return null;
  }
}

const taskManager = loadTaskManager();

const readPermission = ({
  granted,
  canAskAgain,
  android,
}: Location.LocationPermissionResponse): LocationPermission => ({
  granted,
  canAskAgain,
  accuracy: android?.accuracy,
});

/**
 * Android reports the height above the GPS ellipsoid. On Scafell Pike, that is 53 m more than the height
 * above sea level that maps show. If it doesn't know the height, as with positions from Wi-Fi, it reports 0.
 */
function aboveSea(fix: LocationFix): LocationFix {
  const { altitude, latitude, longitude } = fix.coords;
  if (typeof altitude !== 'number' || build.system !== 'android') return fix;
  const aboveSeaM = altitude === 0 ? null : altitude - seaLevelAt(latitude, longitude);
  return { ...fix, coords: { ...fix.coords, altitude: aboveSeaM } };
}

/**
 * While the display is off, Android starts a background job for each batch. Since Android 16, an app's jobs
 * may run for only half an hour a day. After that, positions are lost. Larger batches need fewer jobs.
 */
const BATCH_MS = 5000;

const BEST = { accuracy: Location.Accuracy.BestForNavigation, timeInterval: 1000 };

export const location = {
  permission: async () => readPermission(await Location.getForegroundPermissionsAsync()),
  requestPermission: async () => readPermission(await Location.requestForegroundPermissionsAsync()),
  backgroundPermission: async () => readPermission(await Location.getBackgroundPermissionsAsync()),
  requestBackgroundPermission: async () => readPermission(await Location.requestBackgroundPermissionsAsync()),
  servicesEnabled: () => Location.hasServicesEnabledAsync(),
  enableNetworkProvider: () => Location.enableNetworkProviderAsync(),
  currentPosition: async () =>
    aboveSea(await Location.getCurrentPositionAsync({ ...BEST, distanceInterval: 1 })),
  async watch(listener) {
    const options = { ...BEST, distanceInterval: 0 };
    const subscription = await Location.watchPositionAsync(options, (fix) => listener(aboveSea(fix)));
    return () => subscription.remove();
  },
  isBackgroundAvailable: taskManager !== null,
  defineTask(task, handle) {
    taskManager?.defineTask<{ locations?: LocationBatch['fixes'] }>(task, async ({ data, error }) =>
      handle({ fixes: data?.locations?.map(aboveSea), error }),
    );
  },
  updates: {
    mayBeLate: true,
    needOpenApp: false,
    hasStarted: (task) => Location.hasStartedLocationUpdatesAsync(task),
    start: (task, options) =>
      Location.startLocationUpdatesAsync(task, {
        accuracy: Location.Accuracy.BestForNavigation,
        distanceInterval: options.distanceIntervalM,
        timeInterval: options.timeIntervalMs,
        deferredUpdatesInterval: BATCH_MS,
        foregroundService: {
          notificationTitle: options.notice.title,
          notificationBody: options.notice.body,
          notificationColor: options.notice.color,
          killServiceOnDestroy: options.endWithApp,
        },
        pausesUpdatesAutomatically: options.pauseAutomatically,
        showsBackgroundLocationIndicator: options.showIndicator,
        activityType: Location.ActivityType.Fitness,
      }),
    stop: (task) => Location.stopLocationUpdatesAsync(task),
  },
} satisfies LocationService;
