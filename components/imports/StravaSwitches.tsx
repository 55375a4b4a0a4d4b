import { ToggleRow } from '@/components/ui/ToggleRow';
import type { useStravaSwitches } from '@/lib/imports/useStravaSwitches';

/** Switches for what happens automatically with new Strava activities. */
export const StravaSwitches = ({ autoSync, autoRename }: ReturnType<typeof useStravaSwitches>) => (
  <>
    <ToggleRow label="Auto-sync" text="New Strava activities import automatically" {...autoSync} />
    <ToggleRow label="Smart rename" text="Replace generic names with fell & location names" {...autoRename} />
  </>
);
