import { StyleSheet, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { MapboxStaticImage } from '@/components/maps/MapboxStaticImage';
import { Text } from '@/components/ui/Text';
import type { LngLat } from '@/lib/geo';
import { DRAWING_WIDTH, drawRoute } from '@/lib/maps/staticMaps';
import { safeTrackPoints } from '@/lib/recording/points';
import { splitObservedTrackSegments } from '@/lib/recording/quality';
import type { TrackPoint } from '@/lib/recording/types';
import { evenlySample } from '@/lib/routes/routePositions';

const DRAWING_HEIGHT = 190;
const DRAWING_MARGIN = 18;
/** More points than this make no difference in a drawing of this size. */
const MAX_POINTS_DRAWN = 600;

interface Props {
  points: readonly TrackPoint[];
  color?: string;
  token: string | null;
}

/** A preview of the track. A track with gaps is drawn here: the service's picture would close the gaps. */
export function TrackPreviewMap({ points, color = '#f97316', token }: Props) {
  const observed = safeTrackPoints(points, false);
  if (observed.length < 2) return null;
  const sections = splitObservedTrackSegments(observed).map((section) =>
    section.map(({ lng, lat }): LngLat => [lng, lat]),
  );
  if (sections.length === 1) {
    return (
      <MapboxStaticImage
        lngLatPoints={sections[0]!}
        color={color}
        height={200}
        borderRadius={14}
        noMargin
        static
        token={token}
        accessibilityLabel="Recorded activity route preview"
      />
    );
  }
  const max = Math.max(2, Math.floor(MAX_POINTS_DRAWN / sections.length));
  const drawing = drawRoute(
    sections.map((section) => evenlySample(section, max)),
    DRAWING_HEIGHT,
    DRAWING_MARGIN,
  );
  return (
    <View
      accessible
      role="img"
      aria-label={`Recorded track preview with ${sections.length} GPS sections and signal gaps`}
      style={styles.preview}
    >
      <Svg width="100%" height={DRAWING_HEIGHT} viewBox={`0 0 ${DRAWING_WIDTH} ${DRAWING_HEIGHT}`}>
        <Path
          d={drawing?.path}
          stroke={color}
          strokeWidth={3}
          strokeLinecap="round"
          strokeLinejoin="round"
          fill="none"
        />
      </Svg>
      <Text style={styles.caption}>GPS signal gap · {sections.length} recorded sections</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  preview: { overflow: 'hidden', borderRadius: 14, backgroundColor: '#102220' },
  caption: { paddingHorizontal: 12, paddingBottom: 10, color: '#d1fae5', fontSize: 12, textAlign: 'center' },
});
