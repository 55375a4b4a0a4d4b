import { createStore } from 'zustand/vanilla';
import { registerPushToken } from '@/lib/session/pushToken';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { notifications } from '@/platform/notifications';
import type { NotificationPermission } from '@/platform/notifications.types';

export interface PushStatus {
  pushPermissionStatus: NotificationPermission | 'unavailable';
  pushRegistrationStatus: 'checking' | 'registered' | 'unavailable';
  checkingPush: boolean;
}

/** Tells whether this phone gets push notifications. Each visit to the settings creates its own. */
export function createPushStatus() {
  const store = createStore<PushStatus>(() => ({
    pushPermissionStatus: 'undetermined',
    pushRegistrationStatus: 'checking',
    checkingPush: false,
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
    async refreshPushStatus() {
      newest += 1;
      const run = newest;
      const set = (part: Partial<PushStatus>) => run === newest && store.setState(part);
      set({ checkingPush: true });
      try {
        const permission = await notifications.permission();
        set({ pushPermissionStatus: permission });
        set({ pushRegistrationStatus: permission === 'granted' ? await register() : 'unavailable' });
      } catch {
        set({ pushPermissionStatus: 'unavailable', pushRegistrationStatus: 'unavailable' });
      }
      set({ checkingPush: false });
    },
    /** Asks the user, then registers the phone. */
    async request(): Promise<'registered' | 'refused' | 'unregistered'> {
      try {
        const permission = await notifications.requestPermission();
        store.setState({ pushPermissionStatus: permission });
        if (permission !== 'granted') return 'refused';
        store.setState({ checkingPush: true });
        const registration = await register();
        store.setState({ pushRegistrationStatus: registration });
        return registration === 'registered' ? 'registered' : 'unregistered';
      } finally {
        store.setState({ checkingPush: false });
      }
    },
  };
}
