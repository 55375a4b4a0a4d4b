import type { LocationBatch, LocationFix, LocationPermission, LocationService } from './location.types';

const allowed: LocationPermission = { granted: true, canAskAgain: true, accuracy: 'fine' };

/** The phone's location services in a test: what they answer, and what the app has started. */
export const phone = {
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
  /** If true, updates keep running after they are stopped. */
  stuck: false,
  /** If true, updates fail to start. */
  refuses: false,
};

/** Delivers GPS fixes as a phone does: in one batch to each running task, and one by one to each watcher. */
export function walk(...fixes: LocationFix[]) {
  for (const task of phone.started) phone.tasks.get(task)?.({ fixes });
  for (const fix of fixes) for (const watcher of phone.watchers) watcher(fix);
}

export const location = {
  permission: async () => phone.permission,
  async requestPermission() {
    phone.permission = phone.answer;
    return phone.answer;
  },
  backgroundPermission: async () => phone.backgroundPermission,
  async requestBackgroundPermission() {
    phone.backgroundPermission = phone.backgroundAnswer;
    return phone.backgroundAnswer;
  },
  servicesEnabled: async () => phone.servicesEnabled,
  async enableNetworkProvider() {
    if (!phone.servicesEnabled) throw new Error('The user declined.');
  },
  async currentPosition() {
    if (!phone.position) throw new Error('No position.');
    return phone.position;
  },
  async watch(listener) {
    phone.watchers.add(listener);
    return () => void phone.watchers.delete(listener);
  },
  isBackgroundAvailable: true,
  defineTask: (task, handle) => void phone.tasks.set(task, handle),
  updates: {
    hasStarted: async (task) => phone.started.has(task),
    async start(task) {
      if (phone.refuses) throw new Error('The phone refused.');
      phone.started.add(task);
    },
    async stop(task) {
      if (!phone.stuck) phone.started.delete(task);
    },
  },
} satisfies LocationService;
