import RouteIcon from 'lucide-react-native/icons/route';
import { StyleSheet, View } from 'react-native';
import { ClassificationPill } from '@/components/hills/ClassificationPill';
import { ActivityTrackMap } from '@/components/maps/ActivityTrackMap';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { activityTypeColor, activityTypeLabel } from '@/lib/activityTypes';
import type { PlannedRouteLibraryEntry } from '@/lib/routes/libraryRoutes';
import { loadRouteDialog } from '@/lib/routes/loadRouteDialog';
import { parsePlannedRouteStats } from '@/lib/routes/routeFigures';
import { type HillFeatures, normalizePlannedRouteFells } from '@/lib/routes/routeHills';
import { useSession } from '@/lib/session/useSession';
import { withOpacity } from '@/lib/ui/colour';
import { joinFacts } from '@/lib/ui/format';
import { CHARCOAL_BORDER, CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';
import { markedFells } from './markedFells';

const MAX_HILLS = 3;
const PICTURE_HEIGHT = 96;

interface Props {
  route: PlannedRouteLibraryEntry;
  fells: HillFeatures | null;
  /** Undefined until the layout has been measured. */
  width: number | undefined;
  isLoading: boolean;
  disabled: boolean;
}

export function LibraryRouteCard({ route, fells, width, isLoading, disabled }: Props) {
  const session = useSession();
  const type = activityTypeLabel(route.activityType);
  const colour = activityTypeColor(route.activityType);
  const hills = normalizePlannedRouteFells(route, { withWaypoints: false, fells });
  const figures = parsePlannedRouteStats(route);
  return (
    <Press
      aria-label={`Load ${route.name}`}
      aria-busy={isLoading}
      disabled={disabled}
      onPress={() => loadRouteDialog.handleRouteLibrarySelection(route)}
      style={styles.card}
    >
      <View style={styles.head}>
        <View style={styles.titles}>
          <Text numberOfLines={1} look="name">
            {route.name}
          </Text>
          <Text look="small">
            {isLoading ? 'Loading route…' : `${route.completed ? 'Completed' : 'Planned'} · ${type}`}
          </Text>
          {figures.length > 0 && <Text look="small">{joinFacts(figures)}</Text>}
        </View>
        <View
          style={[
            styles.type,
            { backgroundColor: withOpacity(colour, 0.13), borderColor: withOpacity(colour, 0.31) },
          ]}
        >
          <Text style={[styles.typeText, { color: colour }]}>{type}</Text>
        </View>
      </View>
      {route.mapPoints ? (
        width !== undefined && (
          <ActivityTrackMap
            static
            noMargin
            borderRadius={12}
            mapPoints={route.mapPoints}
            activityId={route.id}
            color={colour}
            height={PICTURE_HEIGHT}
            distanceM={route.distance}
            viewportWidth={width}
            token={session?.token}
            fells={markedFells(hills)}
          />
        )
      ) : (
        <View style={styles.placeholder}>
          <RouteIcon size={22} color={colours.muted} />
          <Text look="small">Tap to load route map</Text>
        </View>
      )}
      {hills.length > 0 && (
        <View style={styles.hills}>
          {hills.slice(0, MAX_HILLS).map((fell) => (
            <ClassificationPill key={fell.id} size="sm" fell={fell} color={fell.color ?? undefined} />
          ))}
        </View>
      )}
    </Press>
  );
}

const styles = StyleSheet.create({
  card: {
    gap: 10,
    padding: 12,
    borderRadius: 18,
    borderWidth: 1,
    borderColor: CHARCOAL_BORDER,
    backgroundColor: CHARCOAL_ELEVATED,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  titles: { flex: 1, gap: 2 },
  type: { paddingHorizontal: 10, paddingVertical: 4, borderRadius: 11, borderWidth: 1 },
  typeText: { fontSize: 12, fontWeight: '700' },
  placeholder: {
    height: PICTURE_HEIGHT,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    borderRadius: 12,
    backgroundColor: '#161616',
  },
  hills: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
});
