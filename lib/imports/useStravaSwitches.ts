import { useAction } from '@/lib/ui/useAction';
import { useLoad } from '@/lib/ui/useLoad';
import { loadStravaLink, type StravaLink, saveStravaSwitch } from './stravaLink';

interface Failure {
  title: string;
  message: string;
}

/** What happens automatically with new Strava activities, as two switches. A switch that can't be saved goes back. */
export function useStravaSwitches(failure: Failure) {
  const load = useLoad('strava', loadStravaLink);
  return {
    autoSync: useStravaSwitch('autoSync', load, failure),
    autoRename: useStravaSwitch('autoRename', load, failure),
  };
}

function useStravaSwitch(
  setting: 'autoSync' | 'autoRename',
  { value, change }: ReturnType<typeof useLoad<StravaLink>>,
  failure: Failure,
) {
  const show = (isOn: boolean) => change((link) => ({ ...link, [setting]: isOn }));
  const saving = useAction((isOn: boolean) => saveStravaSwitch({ [setting]: isOn }), {
    optimisticUpdate(isOn) {
      show(isOn);
      return () => show(!isOn);
    },
    failure,
  });
  return {
    isOn: value?.[setting] ?? true,
    /** Until it is known whether it is on, and while it is being saved. */
    disabled: !value || saving.isBusy,
    onChange: saving.run,
  };
}
