import { useNavigation } from 'expo-router';
import { webApi } from '@/lib/api/address';
import { jsonBody } from '@/lib/api/client';
import { normaliseSafeStravaAuthorisationUrl } from '@/lib/api/links';
import { asObject } from '@/lib/api/read';
import { fetchJsonAsUser, requestAsUser } from '@/lib/session/asUser';
import { useAction } from '@/lib/ui/useAction';
import { useLoad } from '@/lib/ui/useLoad';
import { browser } from '@/platform/browser';

const UNKNOWN = { connected: false, available: false, autoSync: true, autoRename: true };

type Choice = Pick<typeof UNKNOWN, 'autoSync'> | Pick<typeof UNKNOWN, 'autoRename'>;

const MESSAGE = 'Please check your connection and try again.';

/** The account's connection to Strava, with its actions. `isBusy` is true while any of them runs. */
export function useStravaLink() {
  const screen = useNavigation();
  const { value, error, reload, change } = useLoad(
    'strava settings',
    async (signal) => {
      const reply = asObject(await fetchJsonAsUser(webApi('/strava/settings'), { signal }));
      const connected = reply.connected === true;
      return {
        connected,
        available: connected || reply.available === true,
        autoSync: reply.autoSync !== false,
        autoRename: reply.autoRename !== false,
      };
    },
    // In a browser, the user may come back to this page for a moment before Strava's page is done.
    { retries: 'never', reloadOnFocus: () => true },
  );
  const set = (part: Partial<typeof UNKNOWN>) => change((before) => ({ ...before, ...part }));

  const saveStravaSettings = useAction(
    async (choice: Choice) => {
      await requestAsUser(webApi('/strava/settings'), jsonBody(choice, 'PATCH'));
      // Set again, because the settings may have been reloaded in the meantime, with the old value.
      set(choice);
    },
    {
      failure: { title: 'Could not save Strava settings', message: MESSAGE },
      optimisticUpdate(choice) {
        const before = value;
        set(choice);
        return () => before && set({ autoSync: before.autoSync, autoRename: before.autoRename });
      },
    },
  );
  const connect = useAction(
    async () => {
      const { url } = asObject(await fetchJsonAsUser('/strava/connect'));
      const page = normaliseSafeStravaAuthorisationUrl(url);
      if (!page) throw new Error('Scarrowden did not return a valid Strava sign-in link.');
      // If the user has left the settings in the meantime, Strava doesn't open.
      if (!screen.isFocused()) return;
      await browser.visit(page);
      reload();
    },
    { failure: { title: 'Could not connect Strava', message: MESSAGE } },
  );
  const disconnect = useAction(
    async () => {
      await requestAsUser(webApi('/strava/disconnect'), { method: 'DELETE' });
      set({ connected: false });
    },
    {
      question: {
        title: 'Disconnect Strava',
        message: 'This will unlink your Strava account. Auto-import will stop.',
        yes: 'Disconnect',
        isDestructive: true,
      },
      failure: { title: 'Could not disconnect Strava', message: MESSAGE },
    },
  );
  return {
    ...(value ?? UNKNOWN),
    error,
    reload,
    isBusy: saveStravaSettings.isBusy || connect.isBusy || disconnect.isBusy,
    saveStravaSettings: saveStravaSettings.run,
    connect: connect.run,
    disconnect: disconnect.run,
  };
}
