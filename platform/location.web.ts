import type { LocationBatch, LocationFix, LocationPermission, LocationService } from './location.types';

const OPTIONS: PositionOptions = { enableHighAccuracy: true, maximumAge: 0 };
const ANSWER_TIMEOUT_MS = 60_000;

const readPosition = ({ timestamp, coords }: GeolocationPosition): LocationFix => ({
  timestamp,
  coords: {
    latitude: coords.latitude,
    longitude: coords.longitude,
    altitude: coords.altitude,
    accuracy: coords.accuracy,
    altitudeAccuracy: coords.altitudeAccuracy,
  },
});

export const askForPosition = (options: PositionOptions) =>
  new Promise<LocationFix>((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(
      (position) => resolve(readPosition(position)),
      (error) => reject(new Error(error.message)),
      options,
    ),
  );

const currentPosition = () => askForPosition(OPTIONS);

/** The browser's cached position. A computer that doesn't move may wait for a new one for a long time. */
export const cachedPosition = (maxAgeMs: number) => askForPosition({ maximumAge: maxAgeMs, timeout: 0 });

function watch(listener: (fix: LocationFix) => void, onError?: (message: string) => void) {
  const id = navigator.geolocation.watchPosition(
    (position) => listener(readPosition(position)),
    (error) => onError?.(error.message),
    OPTIONS,
  );
  return () => navigator.geolocation.clearWatch(id);
}

async function permission(): Promise<LocationPermission> {
  const { state } = await navigator.permissions.query({ name: 'geolocation' });
  return { granted: state === 'granted', canAskAgain: state === 'prompt' };
}

/**
 * A browser asks for permission when a page first requests a position. This waits for the answer, but not for
 * the position itself, which may take long.
 */
async function requestPermission(): Promise<LocationPermission> {
  const known = await navigator.permissions.query({ name: 'geolocation' });
  if (known.state === 'prompt')
    await Promise.race([
      new Promise((resolve) => known.addEventListener('change', resolve)),
      // In Chrome, this time runs while the question is still open.
      askForPosition({ maximumAge: Infinity, timeout: ANSWER_TIMEOUT_MS }).catch(() => {}),
    ]);
  return permission();
}

const handlers = new Map<string, (batch: LocationBatch) => Promise<void>>();
const running = new Map<string, () => void>();

export const location = {
  permission,
  requestPermission,
  // A page has one permission for both, and gets no positions once it is closed.
  backgroundPermission: permission,
  requestBackgroundPermission: requestPermission,
  servicesEnabled: async () => 'geolocation' in navigator,
  async enableNetworkProvider() {},
  currentPosition,
  watch: async (listener) => watch(listener),
  isBackgroundAvailable: true,
  defineTask: (task, handle) => void handlers.set(task, handle),
  updates: {
    mayBeLate: false,
    // Chrome gives a hidden page no positions.
    needOpenApp: true,
    hasStarted: async (task) => running.has(task),
    async start(task) {
      running.get(task)?.();
      const hand = (batch: LocationBatch) => handlers.get(task)?.(batch);
      const end = watch(
        (fix) => hand({ fixes: [fix] }),
        (message) => hand({ error: { message } }),
      );
      running.set(task, end);
    },
    async stop(task) {
      running.get(task)?.();
      running.delete(task);
    },
  },
} satisfies LocationService;
