import MapIcon from 'lucide-react-native/icons/map';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { routeToRecord } from '@/lib/activities/pageFacts';
import { useSession } from '@/lib/session/useSession';
import { colours } from '@/lib/ui/theme';
import { dialog } from '@/platform/dialog';
import { mayStartRecording, startRecorderWithRoute } from '@/tasks/routeHandOff';
import { openActivityOnMap } from './openOnMap';
import type { PageProps } from './useActivityPage';

const RecordDot = () => <View style={styles.dot} />;

/** Buttons to edit a planned route on the map, and to record a walk along it. */
export function PlannedButtons({ activity, parts }: PageProps) {
  const session = useSession();
  const canRecord = session !== null;

  function recordThisRoute() {
    if (!mayStartRecording(canRecord)) return;
    const route = routeToRecord(activity, parts);
    if (route) startRecorderWithRoute(route, activity.activityType);
    else {
      const message = 'This route does not have a valid line to replay in the recorder.';
      void dialog.tell('No route to record', message);
    }
  }

  return (
    <View style={styles.buttons}>
      <Button
        label="View & Edit on Map"
        Icon={MapIcon}
        onPress={() => openActivityOnMap(activity, parts, session)}
      />
      <Button
        kind="outline"
        Icon={RecordDot}
        label={canRecord ? 'Record this Route' : 'Live recording unavailable'}
        colour={canRecord ? colours.text : colours.muted}
        onPress={recordThisRoute}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  buttons: { gap: 10 },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: colours.error },
});
