import type { LocationBatch, LocationFix, LocationPermission, LocationService } from './location.types';

const allowed: LocationPermission = { granted: true, canAskAgain: true, accuracy: 'fine' };

/** The phone's location services in a test: what they answer, and what the app has started. */
export const fakeLocation = {
  permission: allowed,
  /** The user's answer when asked for permission. */
  answer: allowed,
  backgroundPermission: allowed,
  backgroundAnswer: allowed,
  servicesEnabled: true,
  position: null as LocationFix | null,
  watchers: new Set<(fix: LocationFix) => void>(),
  tasks: new Map<string, (batch: LocationBatch) => Promise<void>>(),
  started: new Set<string>(),
  /** Whether positions that haven't been delivered yet may still come. */
  mayBeLate: false,
  /** If true, updates keep running after they are stopped. */
  stuck: false,
  /** If true, updates fail to start. */
  refuses: false,
};

/** Delivers GPS fixes as a phone does: in one batch to each running task, and one by one to each watcher. */
export function deliverFixes(...fixes: LocationFix[]) {
  for (const task of fakeLocation.started) fakeLocation.tasks.get(task)?.({ fixes });
  for (const fix of fixes) for (const watcher of fakeLocation.watchers) watcher(fix);
}

export const location = {
  permission: async () => fakeLocation.permission,
  async requestPermission() {
    fakeLocation.permission = fakeLocation.answer;
    return fakeLocation.answer;
  },
  backgroundPermission: async () => fakeLocation.backgroundPermission,
  async requestBackgroundPermission() {
    fakeLocation.backgroundPermission = fakeLocation.backgroundAnswer;
    return fakeLocation.backgroundAnswer;
  },
  servicesEnabled: async () => fakeLocation.servicesEnabled,
  async enableNetworkProvider() {
    if (!fakeLocation.servicesEnabled) throw new Error('The user declined.');
  },
  async currentPosition() {
    if (!fakeLocation.position) throw new Error('No position.');
    return fakeLocation.position;
  },
  async watch(listener) {
    fakeLocation.watchers.add(listener);
    return () => void fakeLocation.watchers.delete(listener);
  },
  isBackgroundAvailable: true,
  defineTask: (task, handle) => void fakeLocation.tasks.set(task, handle),
  updates: {
    get mayBeLate() {
      return fakeLocation.mayBeLate;
    },
    needOpenApp: false,
    hasStarted: async (task) => fakeLocation.started.has(task),
    async start(task) {
      if (fakeLocation.refuses) throw new Error('The phone refused.');
      fakeLocation.started.add(task);
    },
    async stop(task) {
      if (!fakeLocation.stuck) fakeLocation.started.delete(task);
    },
  },
} satisfies LocationService;
