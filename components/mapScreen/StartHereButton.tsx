import Navigation from 'lucide-react-native/icons/navigation';
import { useStore } from 'zustand';
import { Button } from '@/components/ui/Button';
import { closeOverlay } from '@/lib/mapScreen/mapScreen';
import type { NewWaypoint } from '@/lib/routes/plannerEdits';
import { plannerState } from '@/lib/routes/plannerState';
import { routePlanner } from '@/lib/routes/routePlanner';

/** Starts a route at this place. Only visible while there is no planned route. */
export function StartHereButton({ point, colour }: { point: NewWaypoint; colour: string }) {
  const isFree = useStore(plannerState, ({ waypoints }) => waypoints.length === 0);
  const { name, lat, lng } = point;
  return (
    isFree && (
      <Button
        kind="outline"
        colour={colour}
        Icon={Navigation}
        label="Set as starting point"
        onPress={() => {
          routePlanner.startAt({ name, lat, lng });
          closeOverlay();
        }}
      />
    )
  );
}
