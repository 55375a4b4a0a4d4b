import { useState } from 'react';
import { useAction } from '@/lib/ui/useAction';
import { useLoad } from '@/lib/ui/useLoad';
import { loadStravaLink, type StravaLink, saveStravaSwitch } from './stravaLink';

interface Failure {
  title: string;
  message: string;
}

/** What happens automatically with new Strava activities, as two switches. A switch that can't be saved goes back. */
export function useStravaSwitches(failure: Failure) {
  const { value } = useLoad('strava', loadStravaLink);
  return {
    autoSync: useStravaSwitch('autoSync', value, failure),
    autoRename: useStravaSwitch('autoRename', value, failure),
  };
}

function useStravaSwitch(setting: 'autoSync' | 'autoRename', link: StravaLink | undefined, failure: Failure) {
  /** The user's own choice. An answer that arrives later doesn't change it. */
  const [chosen, setChosen] = useState<boolean>();
  const saving = useAction((isOn: boolean) => saveStravaSwitch({ [setting]: isOn }), {
    optimisticUpdate(isOn) {
      setChosen(isOn);
      return () => setChosen(chosen);
    },
    failure,
  });
  return {
    // Both are on by default.
    isOn: chosen ?? link?.[setting] ?? true,
    disabled: saving.isBusy,
    onChange: saving.run,
  };
}
