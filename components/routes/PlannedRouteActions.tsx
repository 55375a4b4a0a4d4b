import ArrowRight from 'lucide-react-native/icons/arrow-right';
import Download from 'lucide-react-native/icons/download';
import MapIcon from 'lucide-react-native/icons/map';
import Play from 'lucide-react-native/icons/play';
import Share2 from 'lucide-react-native/icons/share-2';
import Trash2 from 'lucide-react-native/icons/trash-2';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ShareSheet } from '@/components/activities/ShareSheet';
import { Button } from '@/components/ui/Button';
import { IconButton } from '@/components/ui/IconButton';
import { moveToBin } from '@/lib/activities/requests';
import { wait } from '@/lib/async';
import { buildPlannedRouteFromRawRoutePoints } from '@/lib/routes/plannedRoute';
import type { PlannedTrail } from '@/lib/routes/plannedTrails';
import { useSession } from '@/lib/session/useSession';
import { withOpacity } from '@/lib/ui/colour';
import { colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { dialog } from '@/platform/dialog';
import { navigation } from '@/platform/navigation';
import { mayStartRecording, openOnMap, startRecorderWithRoute } from '@/tasks/routeHandOff';
import { useGpxDownload } from './useGpxDownload';

const NO_LINE = 'This planned trail does not include a valid route line.';
/** Keeps the button busy while the recorder opens, so that a second press doesn't start it twice. */
const STARTING_MS = 250;

interface Props {
  route: PlannedTrail;
  colour: string;
}

export function PlannedRouteActions({ route, colour }: Props) {
  const { id, name, mapPoints, distance } = route;
  const session = useSession();
  const [isSharing, setSharing] = useState(false);
  const tinted = { backgroundColor: withOpacity(colour, 0.09) };

  const build = (source: 'planned-route' | 'planned-route-map') =>
    buildPlannedRouteFromRawRoutePoints({
      rawRoutePoints: mapPoints,
      extraWaypoints: source === 'planned-route-map' ? route.waypoints : [],
      fallbackName: name,
      activityDistanceM: distance,
      source,
    });

  function handleOpenOnMap() {
    const planned = build('planned-route-map');
    if (planned) openOnMap(planned, route);
    else void dialog.tell('No route to load', NO_LINE);
  }

  const start = useAction(
    async () => {
      if (!mayStartRecording(session !== null)) return;
      const planned = build('planned-route');
      if (!planned) return dialog.tell('No route to record', NO_LINE);
      startRecorderWithRoute(planned, route.activityType);
      await wait(STARTING_MS);
    },
    { failure: { title: 'No route to record', message: NO_LINE, overridesErrorMessage: true } },
  );

  const download = useGpxDownload(id, name);
  const remove = useAction(() => moveToBin(String(id)), {
    question: {
      title: 'Delete planned route?',
      message: `"${name}" will be moved to the bin.`,
      yes: 'Delete',
      isDestructive: true,
    },
    failure: { title: 'Could not delete route', message: 'Please try again.' },
  });

  return (
    <View style={styles.actions}>
      <View style={styles.row}>
        <Button
          kind="outline"
          size="small"
          colour={colour}
          Icon={ArrowRight}
          label="View"
          spoken={`View ${name}`}
          onPress={() => navigation.push(`/(tabs)/route/${id}`)}
          style={[styles.third, tinted]}
        />
        <Button
          kind="outline"
          size="small"
          Icon={MapIcon}
          label="Map"
          spoken={`Show ${name} on the map`}
          onPress={handleOpenOnMap}
          style={styles.third}
        />
        <Button
          kind="outline"
          size="small"
          Icon={Share2}
          label="Share"
          spoken={`Share ${name}`}
          disabled={!session}
          onPress={() => setSharing(true)}
          style={styles.third}
        />
      </View>
      <View style={styles.row}>
        <Button
          kind="outline"
          size="small"
          colour={mapPoints ? colour : undefined}
          Icon={Play}
          label={start.isBusy ? 'Starting…' : 'Record'}
          spoken={`Record along ${name}`}
          disabled={!mapPoints || start.isBusy}
          onPress={start.run}
          style={[styles.record, mapPoints && tinted]}
        />
        <Button
          kind="outline"
          size="small"
          Icon={Download}
          label="GPX"
          spoken={`Download the GPX file of ${name}`}
          isBusy={download.isBusy}
          onPress={download.run}
        />
        <IconButton
          Icon={Trash2}
          size={19}
          colour={colours.error}
          label={`Delete ${name}`}
          isBusy={remove.isBusy}
          onPress={remove.run}
          style={styles.remove}
        />
      </View>
      {isSharing && (
        <ShareSheet
          activity={{ id: String(id), name, isPrivate: true, isOwner: true }}
          onClose={() => setSharing(false)}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  actions: { gap: 8, paddingTop: 2 },
  row: { flexDirection: 'row', gap: 8 },
  third: { flex: 1, paddingHorizontal: 6 },
  record: { flex: 1 },
  remove: { borderRadius: 12, backgroundColor: withOpacity(colours.error, 0.12) },
});
