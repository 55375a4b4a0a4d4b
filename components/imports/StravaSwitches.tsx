import { SwitchRow } from '@/components/ui/SwitchRow';
import { loadStravaLink, type StravaLink, saveStravaSwitch } from '@/lib/imports/stravaLink';
import { useAction } from '@/lib/ui/useAction';
import { useLoad } from '@/lib/ui/useLoad';

/** What happens with new Strava activities by itself. */
export function StravaSwitches() {
  const { value, change } = useLoad('strava', loadStravaLink);
  const saving = useAction((part: Partial<StravaLink>) => saveStravaSwitch(part), {
    early(part) {
      const before = value;
      change((link) => ({ ...link, ...part }));
      return () => before && change(() => before);
    },
    failure: { title: 'Could not save Strava settings', message: 'Please try again.' },
  });
  return (
    <>
      <SwitchRow
        label="Auto-sync"
        text="New Strava activities import automatically"
        isOn={value?.autoSync ?? true}
        disabled={!value || saving.isBusy}
        onChange={(autoSync) => saving.run({ autoSync })}
      />
      <SwitchRow
        label="Smart rename"
        text="Replace generic names with fell & location names"
        isOn={value?.autoRename ?? true}
        disabled={!value || saving.isBusy}
        onChange={(autoRename) => saving.run({ autoRename })}
      />
    </>
  );
}
