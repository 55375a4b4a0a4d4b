import { StyleSheet, View } from 'react-native';
import { ActivityMediaView } from '@/components/media/ActivityMediaView';
import { usePageWidth } from '@/components/ui/Page';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { type MemoryPhoto, memoryText } from '@/lib/account/memories';
import { formatDate } from '@/lib/ui/format';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';

interface Props {
  photos: MemoryPhoto[];
  dateOf: (photo: MemoryPhoto) => string;
  onPress: (photo: MemoryPhoto) => void;
}

/** The space at the sides of the list, and between the tiles. */
const [MARGIN, GAP] = [14, 8];
const COLUMNS = [0, 1];
const [TALL, SHORT] = [1.4, 0.88];

/** Photos in staggered columns. The tiles have fixed heights, so nothing jumps while photos load. */
export function MasonryGrid({ photos, dateOf, onPress }: Props) {
  const width = (usePageWidth() - 2 * MARGIN - GAP) / COLUMNS.length;
  return (
    <View style={styles.grid}>
      {COLUMNS.map((column) => (
        <View key={column} style={styles.column}>
          {photos
            .filter((_, at) => at % COLUMNS.length === column)
            .map((photo, at) => (
              <Tile
                key={photo.id}
                photo={photo}
                height={width * ((column + at) % 3 === 0 ? TALL : SHORT)}
                date={formatDate(dateOf(photo))}
                onPress={() => onPress(photo)}
              />
            ))}
        </View>
      ))}
    </View>
  );
}

interface TileProps {
  photo: MemoryPhoto;
  height: number;
  date: string | null;
  onPress: () => void;
}

function Tile({ photo, height, date, onPress }: TileProps) {
  const text = memoryText(photo);
  return (
    <Press aria-label={`${text}, ${date}`} onPress={onPress} style={[styles.tile, { height }]}>
      <ActivityMediaView url={photo.url} mediaType="image" showsSpinner style={styles.photo} />
      <View style={styles.band}>
        <Text numberOfLines={2} maxFontSizeMultiplier={1.3} style={styles.text}>
          {text}
        </Text>
      </View>
    </Press>
  );
}

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', gap: GAP },
  column: { flex: 1, gap: GAP },
  tile: { overflow: 'hidden', borderRadius: 14, backgroundColor: CHARCOAL_CARD },
  photo: { position: 'absolute', inset: 0, backgroundColor: CHARCOAL_CARD },
  band: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    paddingHorizontal: 10,
    paddingVertical: 7,
    backgroundColor: 'rgba(0,0,0,0.55)',
  },
  text: { color: colours.text, fontSize: 12, fontWeight: '600' },
});
