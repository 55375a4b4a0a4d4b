import type { LucideIcon } from 'lucide-react-native';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import Clock from 'lucide-react-native/icons/clock';
import Download from 'lucide-react-native/icons/download';
import Footprints from 'lucide-react-native/icons/footprints';
import RouteIcon from 'lucide-react-native/icons/route';
import TrendingUp from 'lucide-react-native/icons/trending-up';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { ScrollView, StyleSheet, View } from 'react-native';
import { ActivityTrackMap } from '@/components/maps/ActivityTrackMap';
import { Button } from '@/components/ui/Button';
import { Text } from '@/components/ui/Text';
import { activityTypeColor, activityTypeLabel } from '@/lib/activityTypes';
import type { RouteLinkSummary } from '@/lib/routes/routeLink';
import { sharedTimeText } from '@/lib/routes/walkingTime';
import { useSession } from '@/lib/session/useSession';
import { withOpacity } from '@/lib/ui/colour';
import { formatDistance, roundHalfUp } from '@/lib/ui/format';
import { CHARCOAL_BORDER, CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';
import { useGpxDownload } from './useGpxDownload';

const PICTURE_HEIGHT = 200;

export function LinkedRoute({ route }: { route: RouteLinkSummary }) {
  const session = useSession();
  const { id, name, activityType, distance, ascent, completed } = route;
  const colour = activityTypeColor(activityType);
  const time = sharedTimeText(route);
  const download = useGpxDownload(id, name);
  return (
    <ScrollView contentContainerStyle={styles.page}>
      <View style={styles.banner}>
        <CircleCheck size={22} color={colours.good} />
        <View style={styles.texts}>
          <Text look="name">{completed ? 'Activity' : 'Route'} ready in Scarrowden</Text>
          <Text style={styles.text}>
            {completed ? 'Open it to see the full activity' : 'Open it now or download its GPX file'}
          </Text>
        </View>
      </View>
      {route.shortestRoute && (
        <View role="alert" style={[styles.banner, styles.warning]}>
          <TriangleAlert size={22} color={colours.error} />
          <View style={styles.texts}>
            <Text look="name">Shortest Distance Route</Text>
            <Text style={styles.text}>
              This route was planned using Shortest Distance, which may include dangerous terrain, private
              land, or areas without established rights of way.{' '}
              <Text style={styles.emphasis}>
                Always research this route and check the weather before setting off.
              </Text>
            </Text>
          </View>
        </View>
      )}
      <View style={styles.card}>
        {route.mapPoints ? (
          <ActivityTrackMap
            static
            noMargin
            mapPoints={route.mapPoints}
            activityId={id}
            color={colour}
            height={PICTURE_HEIGHT}
            distanceM={distance}
            token={session?.token}
          />
        ) : (
          <View style={styles.noMap}>
            <Text style={styles.text}>Map preview unavailable</Text>
          </View>
        )}
        <View style={styles.body}>
          <View style={styles.head}>
            <Footprints size={20} color={colour} />
            <Text role="heading" style={styles.name}>
              {name}
            </Text>
          </View>
          <View style={styles.facts}>
            {distance > 0 && <Fact Icon={RouteIcon} text={formatDistance(distance)} />}
            {ascent > 0 && <Fact Icon={TrendingUp} text={`${roundHalfUp(ascent)}m`} />}
            {time !== null && <Fact Icon={Clock} text={time} />}
            {activityType !== '' && (
              <View style={[styles.type, { backgroundColor: withOpacity(colour, 0.14) }]}>
                <Text style={[styles.typeText, { color: colour }]}>{activityTypeLabel(activityType)}</Text>
              </View>
            )}
          </View>
        </View>
      </View>
      <Button
        size="large"
        label={completed ? 'View Activity' : 'View Route'}
        onPress={() => navigation.push(`/activity/${id}`)}
      />
      {!completed && session && (
        <Button
          kind="outline"
          Icon={Download}
          label="Download GPX"
          isBusy={download.isBusy}
          onPress={download.run}
        />
      )}
      {!completed && (
        <Button
          kind="outline"
          label="All Planned Trails"
          onPress={() => navigation.push('/(tabs)/account/planned')}
        />
      )}
      {!completed && route.isOwn && (
        <Text style={styles.note}>
          This route has been saved to your Planned Trails.{'\n'}Find it anytime under My Trails → GPX →
          Planned Routes.
        </Text>
      )}
    </ScrollView>
  );
}

function Fact({ Icon, text }: { Icon: LucideIcon; text: string }) {
  return (
    <View style={styles.fact}>
      <Icon size={15} color={colours.muted} />
      <Text style={styles.factText}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { gap: 14, padding: 16, paddingBottom: 32 },
  banner: {
    flexDirection: 'row',
    gap: 12,
    padding: 14,
    borderRadius: 16,
    backgroundColor: withOpacity(colours.good, 0.09),
  },
  warning: { backgroundColor: withOpacity(colours.error, 0.1) },
  texts: { flex: 1, gap: 3 },
  text: { color: colours.soft, fontSize: 14, lineHeight: 20 },
  emphasis: { color: colours.text, fontWeight: '800' },
  card: {
    overflow: 'hidden',
    borderRadius: 20,
    borderWidth: 1,
    borderColor: CHARCOAL_BORDER,
    backgroundColor: CHARCOAL_CARD,
  },
  noMap: { height: 160, alignItems: 'center', justifyContent: 'center', backgroundColor: '#111111' },
  body: { gap: 12, padding: 16 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  name: { flex: 1, color: colours.text, fontSize: 20, lineHeight: 25, fontWeight: '800' },
  facts: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 16, rowGap: 8 },
  fact: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  factText: { color: colours.soft, fontSize: 15, fontWeight: '600' },
  type: { paddingHorizontal: 10, paddingVertical: 4, borderRadius: 10 },
  typeText: { fontSize: 13, fontWeight: '700' },
  note: { color: colours.muted, fontSize: 14, lineHeight: 21, textAlign: 'center' },
});
