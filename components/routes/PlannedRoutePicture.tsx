import Mountain from 'lucide-react-native/icons/mountain';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ActivityTrackMap } from '@/components/maps/ActivityTrackMap';
import { Text } from '@/components/ui/Text';
import { WEB_BASE_URL } from '@/lib/api/address';
import { normaliseSafeHttpsUrl } from '@/lib/api/links';
import { authenticatedMediaSource } from '@/lib/api/media';
import type { PlannedTrail } from '@/lib/routes/plannedTrails';
import { useSession } from '@/lib/session/useSession';
import { colours } from '@/lib/ui/theme';
import { Picture } from '@/platform/picture';
import { markedFells } from './markedFells';

const HEIGHT = 170;
const MIN_WIDTH = 120;

interface Props {
  route: PlannedTrail;
  colour: string;
}

/** The route on a map, or its photo, or a placeholder if it has neither. */
export function PlannedRoutePicture({ route, colour }: Props) {
  const session = useSession();
  const [width, setWidth] = useState(0);
  const [failed, setFailed] = useState<string | null>(null);
  const cover = normaliseSafeHttpsUrl(route.coverPhotoUrl, WEB_BASE_URL);
  if (!route.mapPoints && cover && cover !== failed) {
    return (
      <Picture
        source={authenticatedMediaSource(cover, session?.token, WEB_BASE_URL)}
        aria-label={`${route.name} cover photo`}
        onError={() => setFailed(cover)}
        style={styles.cover}
      />
    );
  }
  if (!route.mapPoints) {
    return (
      <View style={styles.none}>
        <Mountain size={28} color={colours.faint} />
        <Text look="quiet">No preview available</Text>
      </View>
    );
  }
  return (
    <View style={styles.map} onLayout={({ nativeEvent }) => setWidth(Math.round(nativeEvent.layout.width))}>
      {width > MIN_WIDTH && (
        <ActivityTrackMap
          static
          noMargin
          mapPoints={route.mapPoints}
          activityId={route.id}
          color={colour}
          height={HEIGHT}
          distanceM={route.distance}
          viewportWidth={width}
          token={session?.token}
          fells={markedFells(route.fells)}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  map: { height: HEIGHT, backgroundColor: '#161616' },
  cover: { width: '100%', height: HEIGHT },
  none: { height: 140, alignItems: 'center', justifyContent: 'center', gap: 8, backgroundColor: '#111111' },
});
