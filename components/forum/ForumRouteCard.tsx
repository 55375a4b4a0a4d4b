import ChevronRight from 'lucide-react-native/icons/chevron-right';
import RouteIcon from 'lucide-react-native/icons/route';
import { StyleSheet, View } from 'react-native';
import { ActivityMediaView } from '@/components/media/ActivityMediaView';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { WEB_BASE_URL } from '@/lib/api/address';
import { absoluteMediaUrl } from '@/lib/api/media';
import type { ForumSharedRoute } from '@/lib/forum/posts';
import { formatDistance, joinFacts, roundHalfUp } from '@/lib/ui/format';
import { CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';

/** The route that a post shares. */
export function ForumRouteCard({ route }: { route: ForumSharedRoute }) {
  const { id, name, distance, ascent, coverPhotoUrl } = route;
  const figures = [
    distance > 0 && formatDistance(distance, { m: null }),
    ascent > 0 && `↑${roundHalfUp(ascent)} m`,
  ];
  return (
    <Press
      aria-label={`Open shared route ${name}`}
      onPress={() => navigation.push(`/route/${id}`)}
      style={styles.card}
    >
      {absoluteMediaUrl(coverPhotoUrl, WEB_BASE_URL) ? (
        <ActivityMediaView
          url={coverPhotoUrl!}
          accessibilityLabel="Shared route cover photo"
          style={styles.picture}
        />
      ) : (
        <View style={[styles.picture, styles.symbol]}>
          <RouteIcon size={26} color={colours.leaf} />
        </View>
      )}
      <View style={styles.texts}>
        <Text numberOfLines={2} look="name">
          {name}
        </Text>
        <Text look="quiet">{joinFacts(figures) || 'Open route details'}</Text>
      </View>
      <ChevronRight size={19} color={colours.faint} />
    </Press>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 10,
    borderRadius: 16,
    backgroundColor: CHARCOAL_ELEVATED,
  },
  picture: { width: 64, height: 64, borderRadius: 12 },
  symbol: { alignItems: 'center', justifyContent: 'center', backgroundColor: 'rgba(93,122,82,0.16)' },
  texts: { flex: 1, gap: 2 },
});
