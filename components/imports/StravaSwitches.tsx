import { ToggleRow } from '@/components/ui/ToggleRow';
import { useStravaSwitches } from '@/lib/imports/useStravaSwitches';

/** Switches for what happens automatically with new Strava activities. */
export function StravaSwitches() {
  const { autoSync, autoRename } = useStravaSwitches({
    title: 'Could not save Strava settings',
    message: 'Please try again.',
  });
  return (
    <>
      <ToggleRow label="Auto-sync" text="New Strava activities import automatically" {...autoSync} />
      <ToggleRow
        label="Smart rename"
        text="Replace generic names with fell & location names"
        {...autoRename}
      />
    </>
  );
}
