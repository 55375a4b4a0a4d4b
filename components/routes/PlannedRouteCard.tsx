import Clock from 'lucide-react-native/icons/clock';
import TrendingUp from 'lucide-react-native/icons/trending-up';
import { StyleSheet, View } from 'react-native';
import { ACTIVITY_TYPE_ICONS } from '@/components/activities/activityTypeIcons';
import { ClassificationPill } from '@/components/hills/ClassificationPill';
import { Text } from '@/components/ui/Text';
import { activityTypeColor, activityTypeLabel, normalizeActivityType } from '@/lib/activityTypes';
import type { PlannedTrail } from '@/lib/routes/plannedTrails';
import { plannedTimeText } from '@/lib/routes/walkingTime';
import { withOpacity } from '@/lib/ui/colour';
import { formatDistance, roundHalfUp } from '@/lib/ui/format';
import { CHARCOAL_BORDER, CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';
import { PlannedRouteActions } from './PlannedRouteActions';
import { PlannedRoutePicture } from './PlannedRoutePicture';

/** A planned route with its map, figures, hills and actions. */
export function PlannedRouteCard({ route }: { route: PlannedTrail }) {
  const { name, activityType, distance, ascent, fells } = route;
  const colour = activityTypeColor(activityType);
  const Icon = ACTIVITY_TYPE_ICONS[normalizeActivityType(activityType)];
  const time = plannedTimeText(route);
  return (
    <View style={styles.card}>
      <PlannedRoutePicture route={route} colour={colour} />
      <View style={styles.body}>
        <View style={styles.head}>
          <Icon size={18} color={colour} />
          <Text numberOfLines={2} role="heading" style={styles.name}>
            {name}
          </Text>
        </View>
        <View style={styles.facts}>
          {activityType !== null && (
            <View
              style={[
                styles.type,
                { backgroundColor: withOpacity(colour, 0.09), borderColor: withOpacity(colour, 0.19) },
              ]}
            >
              <Text style={[styles.typeText, { color: colour }]}>{activityTypeLabel(activityType)}</Text>
            </View>
          )}
          {Boolean(distance) && <Text style={styles.fact}>{formatDistance(distance ?? 0)}</Text>}
          {Boolean(ascent) && (
            <View style={styles.figure}>
              <TrendingUp size={14} color={colours.lime} />
              <Text style={[styles.fact, styles.ascent]}>{roundHalfUp(ascent ?? 0)}m</Text>
            </View>
          )}
          {time !== null && (
            <View style={styles.figure}>
              <Clock size={14} color={colours.muted} />
              <Text style={styles.fact}>{time}</Text>
            </View>
          )}
        </View>
        {fells.length > 0 && (
          <View style={styles.fells}>
            {fells.map((fell) => (
              <ClassificationPill
                key={fell.id}
                size="sm"
                fell={fell}
                color={fell.color ?? undefined}
                onPress={fell.slug ? () => navigation.push(`/fell/${fell.slug}`) : undefined}
              />
            ))}
          </View>
        )}
        <PlannedRouteActions route={route} colour={colour} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    overflow: 'hidden',
    borderRadius: 20,
    borderWidth: 1,
    borderColor: CHARCOAL_BORDER,
    backgroundColor: CHARCOAL_ELEVATED,
  },
  body: { gap: 12, padding: 14 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 9 },
  name: { flex: 1, color: colours.text, fontSize: 18, lineHeight: 23, fontWeight: '800' },
  facts: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 14, rowGap: 8 },
  type: { paddingHorizontal: 10, paddingVertical: 3, borderRadius: 10, borderWidth: 1 },
  typeText: { fontSize: 13, fontWeight: '700' },
  figure: { flexDirection: 'row', alignItems: 'center', gap: 5 },
  fact: { color: colours.soft, fontSize: 14, fontWeight: '600', fontVariant: ['tabular-nums'] },
  ascent: { color: colours.lime },
  fells: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
});
