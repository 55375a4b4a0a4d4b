import VideoOff from 'lucide-react-native/icons/video-off';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ActivityMediaView } from '@/components/media/ActivityMediaView';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import type { CardPhoto } from '@/lib/activities/cardItem';
import { onConnectionRestored } from '@/lib/api/connection';
import { CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';

const HEIGHTS = { 1: 85, 2: 65, 3: 132 } as const;

interface Props {
  photos: CardPhoto[];
  /** Opens the viewer with all photos, starting at this one. */
  onOpen: (index: number) => void;
}

/** Up to three of an activity's photos. */
export function PhotoGrid({ photos, onOpen }: Props) {
  const [first, second, third] = photos;
  if (!first) return null;
  const shown = Math.min(photos.length, 3) as keyof typeof HEIGHTS;
  const more = photos.length - 3;
  const tile = (photo: CardPhoto, index: number, label?: string) => (
    <PhotoGridItem
      photo={photo}
      label={label ?? `View activity media ${index + 1}`}
      onPress={() => onOpen(index)}
    />
  );
  return (
    <View style={[styles.grid, { height: HEIGHTS[shown] }]}>
      {tile(first, 0)}
      {second && (
        <View style={styles.column}>
          {tile(second, 1)}
          {third && (
            <View style={styles.column}>
              {tile(third, 2, more > 0 ? `View activity media 3 to ${photos.length}` : undefined)}
              {more > 0 && (
                <View pointerEvents="none" style={styles.more}>
                  <Text maxFontSizeMultiplier={1.2} style={styles.moreText}>
                    +{more}
                  </Text>
                </View>
              )}
            </View>
          )}
        </View>
      )}
    </View>
  );
}

function PhotoGridItem({ photo, label, onPress }: { photo: CardPhoto; label: string; onPress: () => void }) {
  const [failed, setFailed] = useState<CardPhoto | null>(null);
  // Tried again when the signal returns, and with the new record of a reloaded list.
  useEffect(() => (failed ? onConnectionRestored(() => setFailed(null)) : undefined), [failed]);
  return (
    <Press aria-label={label} onPress={onPress} style={styles.tile}>
      {failed === photo ? (
        <>
          <VideoOff size={18} color={colours.muted} />
          <Text style={styles.unavailable}>Media unavailable</Text>
        </>
      ) : (
        <ActivityMediaView
          url={photo.url}
          mediaType={photo.mediaType}
          onError={() => setFailed(photo)}
          style={StyleSheet.absoluteFill}
        />
      )}
    </Press>
  );
}

const GAP = 2;

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', gap: GAP },
  column: { flex: 1, gap: GAP },
  tile: {
    flex: 1,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    borderRadius: 10,
    backgroundColor: CHARCOAL_ELEVATED,
  },
  unavailable: { color: colours.muted, fontSize: 11 },
  more: {
    position: 'absolute',
    inset: 0,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 10,
    backgroundColor: 'rgba(0,0,0,0.55)',
  },
  moreText: { color: colours.white, fontSize: 24, fontWeight: '800' },
});
