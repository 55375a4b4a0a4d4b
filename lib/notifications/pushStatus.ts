import { createStore } from 'zustand/vanilla';
import { registerPushToken } from '@/lib/session/pushToken';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { notifications } from '@/platform/notifications';
import type { NotificationPermission } from '@/platform/notifications.types';

export interface PushStatus {
  permission: NotificationPermission | 'unavailable';
  registration: 'checking' | 'registered' | 'unavailable';
  isChecking: boolean;
}

/** Tells whether this phone gets push notifications. Each visit to the settings creates its own. */
export function createPushStatus() {
  const store = createStore<PushStatus>(() => ({
    permission: 'undetermined',
    registration: 'checking',
    isChecking: false,
  }));
  let newest = 0;

  async function register() {
    const token = await readSessionToken();
    if (!token) return 'checking';
    const result = await registerPushToken(token, { requestPermission: false });
    return result === 'registered' ? 'registered' : 'unavailable';
  }

  return {
    store,
    /** Checks without asking the user, and registers the phone again. Only the newest check counts. */
    async refresh() {
      newest += 1;
      const run = newest;
      const set = (part: Partial<PushStatus>) => run === newest && store.setState(part);
      set({ isChecking: true });
      try {
        const permission = await notifications.permission();
        set({ permission });
        set({ registration: permission === 'granted' ? await register() : 'unavailable' });
      } catch {
        set({ permission: 'unavailable', registration: 'unavailable' });
      }
      set({ isChecking: false });
    },
    /** Asks the user, then registers the phone. */
    async request(): Promise<'registered' | 'refused' | 'unregistered'> {
      try {
        const permission = await notifications.requestPermission();
        store.setState({ permission });
        if (permission !== 'granted') return 'refused';
        store.setState({ isChecking: true });
        const registration = await register();
        store.setState({ registration });
        return registration === 'registered' ? 'registered' : 'unregistered';
      } finally {
        store.setState({ isChecking: false });
      }
    },
  };
}
