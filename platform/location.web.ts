import type { LocationBatch, LocationFix, LocationPermission, LocationService } from './location.types';

const OPTIONS: PositionOptions = { enableHighAccuracy: true, maximumAge: 0 };
const REPEAT_AFTER_MS = 10_000;
const PERMISSION_DENIED = 1;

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

/** The browser's cached position. A computer that doesn't move may wait for a new one for a long time. */
export const cachedPosition = (maxAgeMs: number) => askForPosition({ maximumAge: maxAgeMs, timeout: 0 });

type Listener = (batch: LocationBatch) => void;

/** They share one watch. A browser would tell a second one nothing until the position changes. */
const listeners = new Set<Listener>();
let watchId: number | null = null;
let silence: ReturnType<typeof setTimeout> | undefined;

/** Phones report their position all the time. A new watch would interrupt their search for satellites. */
const isPhone = () => /Android|iPhone/.test(navigator.userAgent);

function stopWatch() {
  clearTimeout(silence);
  if (watchId !== null) navigator.geolocation.clearWatch(watchId);
  watchId = null;
}

/** Starts the watch anew. It then reports the position again, even if that hasn't changed. */
function startWatch() {
  stopWatch();
  const tell = (batch: LocationBatch) => {
    for (const listener of listeners) listener(batch);
  };
  watchId = navigator.geolocation.watchPosition(
    (position) => {
      clearTimeout(silence);
      // Otherwise a computer that doesn't move would seem to have lost its GPS.
      if (!isPhone()) silence = setTimeout(startWatch, REPEAT_AFTER_MS);
      tell({ fixes: [readPosition(position)] });
    },
    ({ code, message }) => {
      // The browser has ended the watch.
      if (code === PERMISSION_DENIED) watchId = null;
      tell({ error: { message } });
    },
    OPTIONS,
  );
}

function watch(listener: Listener) {
  listeners.add(listener);
  if (watchId === null || !isPhone()) startWatch();
  return () => {
    listeners.delete(listener);
    if (listeners.size === 0) stopWatch();
  };
}

/** Doesn't ask the browser directly: without a new position, the question would stay open and silence all watches. */
const currentPosition = () =>
  new Promise<LocationFix>((resolve, reject) => {
    const end = watch(({ fixes, error }) => {
      end();
      if (fixes) resolve(fixes[0]!);
      else reject(new Error(error?.message));
    });
  });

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
      // This fails if the user closes the question. It has no time limit, because Chrome would count the time until the
      // user answers.
      askForPosition({ maximumAge: Infinity }).catch(() => {}),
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
  watch: async (listener) => watch(({ fixes = [] }) => fixes.forEach(listener)),
  isBackgroundAvailable: true,
  defineTask: (task, handle) => void handlers.set(task, handle),
  updates: {
    mayBeLate: false,
    // Chrome gives a hidden page no positions.
    needOpenApp: true,
    hasStarted: async (task) => running.has(task),
    async start(task) {
      running.get(task)?.();
      const end = watch((batch) => void handlers.get(task)?.(batch));
      running.set(task, end);
    },
    async stop(task) {
      running.get(task)?.();
      running.delete(task);
    },
  },
} satisfies LocationService;
