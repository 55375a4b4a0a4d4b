import Navigation from 'lucide-react-native/icons/navigation';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { activityTypeColor, activityTypeLabel } from '@/lib/activityTypes';
import type { ChatSharedRoute } from '@/lib/messages/records';
import { formatDistance, roundHalfUp } from '@/lib/ui/format';
import { CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';

/** A route's activity type, length and ascent, as far as they are known. */
export function RouteFigures({ route: { activityType, distance, ascent } }: { route: ChatSharedRoute }) {
  return (
    <View style={styles.figures}>
      {activityType && (
        <Text style={[styles.figure, { color: activityTypeColor(activityType) }]}>
          {activityTypeLabel(activityType)}
        </Text>
      )}
      {!!distance && <Text style={styles.figure}>{formatDistance(distance, { m: null })}</Text>}
      {!!ascent && <Text style={styles.figure}>↑{roundHalfUp(ascent)}m</Text>}
    </View>
  );
}

/** An activity or a planned route that somebody shared in a chat. */
export const SharedRouteCard = ({ route }: { route: ChatSharedRoute }) => (
  <Press
    onPress={() => navigation.push(route.completed ? `/activity/${route.id}` : `/route/${route.id}`)}
    style={styles.card}
  >
    <Heading text="Shared Route" colour={colours.leaf} />
    <Text numberOfLines={2} style={styles.name}>
      {route.name}
    </Text>
    <RouteFigures route={route} />
  </Press>
);

export const UnavailableSharedRouteCard = () => (
  <View aria-label="Shared activity unavailable" style={styles.card}>
    <Heading text="Shared Activity" colour={colours.muted} />
    <Text style={styles.figure}>This activity is no longer available.</Text>
  </View>
);

const Heading = ({ text, colour }: { text: string; colour: string }) => (
  <View style={styles.heading}>
    <Navigation size={14} color={colour} />
    <Text style={[styles.headingText, { color: colour }]}>{text}</Text>
  </View>
);

const styles = StyleSheet.create({
  card: {
    width: 260,
    maxWidth: '100%',
    gap: 6,
    padding: 14,
    borderRadius: 18,
    backgroundColor: CHARCOAL_ELEVATED,
  },
  heading: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  headingText: { fontSize: 11, fontWeight: '800', letterSpacing: 0.8, textTransform: 'uppercase' },
  name: { color: colours.text, fontSize: 16, lineHeight: 21, fontWeight: '700' },
  figures: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 10 },
  figure: { color: colours.muted, fontSize: 13, fontWeight: '600' },
});
