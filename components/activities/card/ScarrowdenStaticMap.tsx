import { useState } from 'react';
import { type LayoutChangeEvent, StyleSheet, View } from 'react-native';
import { useMapPicture } from '@/components/maps/useMapPicture';
import type { ActivityCardItem } from '@/lib/activities/cardItem';
import { WEB_BASE_URL } from '@/lib/api/address';
import { authenticatedMediaSource } from '@/lib/api/media';
import { activityMapUrl } from '@/lib/maps/staticMaps';
import { evenlySample } from '@/lib/routes/routePositions';
import { useSession } from '@/lib/session/useSession';
import { CHARCOAL } from '@/lib/ui/theme';
import { Picture } from '@/platform/picture';
import { RouteThumbnail } from './RouteThumbnail';

const HEIGHT = 210;
const MIN_WIDTH = 240;
const MARGIN = 16;
// A rough sketch will do, since the picture soon covers it.
const SKETCH_POINTS = 80;

interface Props {
  activity: ActivityCardItem;
  colour: string;
}

/**
 * The service's map picture of the track, made for the width of the card. Until it has loaded, or if there is
 * none, the phone draws its own sketch.
 */
export function ScarrowdenStaticMap({ activity, colour }: Props) {
  const { id, distance, tracePoints, traceSegments } = activity;
  const session = useSession();
  const [width, setWidth] = useState(0);
  const { state, picture } = useMapPicture();

  function measure({ nativeEvent }: LayoutChangeEvent) {
    const measured = nativeEvent.layout.width;
    if (measured > 0 && Math.abs(measured - width) >= 1) setWidth(measured);
  }

  const address = activityMapUrl(id, { width, height: HEIGHT, leastWidth: MIN_WIDTH });
  return (
    <View style={styles.box} onLayout={measure}>
      {state !== 'loaded' && width > 0 && (
        <RouteThumbnail
          points={evenlySample(tracePoints, SKETCH_POINTS)}
          segments={traceSegments}
          colour={colour}
          size={Math.min(HEIGHT, width) - MARGIN}
        />
      )}
      {state !== 'failed' && width > 0 && session !== undefined && (
        <Picture
          source={{
            ...authenticatedMediaSource(address, session?.token, WEB_BASE_URL),
            // A new track has the same address, so the cache key also contains its length and points.
            cacheKey: `${address} ${distance} ${tracePoints.length}`,
          }}
          style={StyleSheet.absoluteFill}
          {...picture}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { height: HEIGHT, alignItems: 'center', justifyContent: 'center', backgroundColor: CHARCOAL },
});
