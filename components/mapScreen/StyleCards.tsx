import CircleCheck from 'lucide-react-native/icons/circle-check';
import Paintbrush from 'lucide-react-native/icons/paintbrush';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { WEB_BASE_URL } from '@/lib/api/address';
import { normaliseSafeHttpsUrl } from '@/lib/api/links';
import { closeOverlay } from '@/lib/mapScreen/mapScreen';
import { mapStyle, selectMapStyle } from '@/lib/mapScreen/mapStyle';
import { SATELLITE } from '@/lib/maps/builtInStyles';
import { mapData } from '@/lib/maps/mapData';
import { colours } from '@/lib/ui/theme';
import { build } from '@/platform/build';
import { Picture } from '@/platform/picture';

interface StyleItem {
  id: string;
  name: string;
  thumbnail: string | null;
}

const SATELLITE_ITEM: StyleItem = {
  id: SATELLITE,
  name: 'Satellite',
  thumbnail: '/satellite-swatch.png',
};

function getStyleThumbnail({ id, name, thumbnail }: StyleItem): string | null {
  if (thumbnail) return normaliseSafeHttpsUrl(thumbnail, WEB_BASE_URL);
  const isSatellite = id === SATELLITE || /satellite/i.test(name);
  return isSatellite
    ? `${build.satelliteOrigin}/ArcGIS/rest/services/World_Imagery/MapServer/tile/6/21/32`
    : null;
}

export function StyleCards() {
  const published = useStore(mapData, ({ config }) => config?.styles);
  const activeStyleId = useStore(mapStyle, (style) => style.activeStyleId);
  return (
    <ScrollView
      horizontal
      role="radiogroup"
      showsHorizontalScrollIndicator={false}
      style={styles.row}
      contentContainerStyle={styles.cards}
    >
      {[...(published ?? []), SATELLITE_ITEM].map((item) => (
        <StyleCard key={item.id} item={item} isActive={item.id === activeStyleId} />
      ))}
    </ScrollView>
  );
}

function StyleCard({ item, isActive }: { item: StyleItem; isActive: boolean }) {
  const [hasFailed, setFailed] = useState(false);
  const thumbnail = getStyleThumbnail(item);
  return (
    <Press
      role="radio"
      aria-checked={isActive}
      aria-label={`${item.name} map style`}
      onPress={() => {
        selectMapStyle(item.id);
        closeOverlay();
      }}
      style={[styles.card, isActive && styles.active]}
    >
      <View style={styles.picture}>
        {thumbnail && !hasFailed ? (
          <Picture source={{ uri: thumbnail }} style={styles.whole} onError={() => setFailed(true)} />
        ) : (
          <Paintbrush size={26} color={colours.muted} />
        )}
        {isActive && (
          <View style={styles.badge}>
            <CircleCheck size={20} color={colours.white} fill={colours.action} />
          </View>
        )}
      </View>
      <View style={styles.name}>
        <Text numberOfLines={2} maxFontSizeMultiplier={1.2} style={styles.nameText}>
          {item.name}
        </Text>
        {isActive && <Text style={styles.tag}>ACTIVE</Text>}
      </View>
    </Press>
  );
}

const styles = StyleSheet.create({
  // Extends the row to the edges of the panel.
  row: { flexGrow: 0, marginHorizontal: -18 },
  cards: { gap: 10, paddingHorizontal: 18 },
  card: {
    width: 138,
    borderRadius: 16,
    borderWidth: 2,
    borderColor: 'rgba(255,255,255,0.08)',
    backgroundColor: 'rgba(255,255,255,0.04)',
    overflow: 'hidden',
  },
  active: { borderColor: colours.action, backgroundColor: 'rgba(93,122,82,0.2)' },
  picture: {
    height: 84,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(255,255,255,0.05)',
  },
  whole: { width: '100%', height: '100%' },
  badge: { position: 'absolute', right: 6, bottom: 6 },
  name: { gap: 2, minHeight: 54, paddingHorizontal: 8, paddingVertical: 8 },
  nameText: { color: colours.text, fontSize: 13, fontWeight: '700' },
  tag: { color: colours.leaf, fontSize: 10, fontWeight: '800', letterSpacing: 0.8 },
});
