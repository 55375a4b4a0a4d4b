import { SwitchRow } from '@/components/ui/SwitchRow';
import { loadStravaLink, saveStravaSwitch } from '@/lib/imports/stravaLink';
import { useAction } from '@/lib/ui/useAction';
import { useLoad } from '@/lib/ui/useLoad';

const SWITCHES = [
  { setting: 'autoSync', label: 'Auto-sync', text: 'New Strava activities import automatically' },
  {
    setting: 'autoRename',
    label: 'Smart rename',
    text: 'Replace generic names with fell & location names',
  },
] as const;

/** Switches for what happens automatically with new Strava activities. */
export function StravaSwitches() {
  const { value, change } = useLoad('strava', loadStravaLink);
  return SWITCHES.map((each) => (
    <StravaSwitch
      key={each.setting}
      {...each}
      isOn={value?.[each.setting]}
      show={(isOn) => change((link) => ({ ...link, [each.setting]: isOn }))}
    />
  ));
}

type Props = (typeof SWITCHES)[number] & {
  /** Undefined until it is known. */
  isOn: boolean | undefined;
  show: (isOn: boolean) => void;
};

function StravaSwitch({ setting, label, text, isOn, show }: Props) {
  const saving = useAction((next: boolean) => saveStravaSwitch({ [setting]: next }), {
    optimisticUpdate(next) {
      show(next);
      return () => show(!next);
    },
    failure: { title: 'Could not save Strava settings', message: 'Please try again.' },
  });
  return (
    <SwitchRow
      label={label}
      text={text}
      isOn={isOn ?? true}
      disabled={isOn === undefined || saving.isBusy}
      onChange={saving.run}
    />
  );
}
