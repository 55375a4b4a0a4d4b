import ArrowUpDown from 'lucide-react-native/icons/move-diagonal';
import Pencil from 'lucide-react-native/icons/pencil';
import RouteIcon from 'lucide-react-native/icons/route';
import Undo2 from 'lucide-react-native/icons/undo-2';
import X from 'lucide-react-native/icons/x';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { Button } from '@/components/ui/Button';
import { IconButton } from '@/components/ui/IconButton';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { plannerState } from '@/lib/routes/plannerState';
import { routePlanner } from '@/lib/routes/routePlanner';
import { routeWaypointMarkerLabel } from '@/lib/routes/waypointMarkers';
import type { RouteWaypoint } from '@/lib/routes/waypoints';
import { segmentRoutingMode } from '@/lib/routes/waypoints';
import { countWithNoun } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { PlannerSection } from './PlannerSection';
import { WaypointNameDialog } from './WaypointNameDialog';

const FIRST_SHOWN = 6;

interface Props {
  /** Called when the user opens the full list, which needs a taller sheet. */
  onExpand: () => void;
  onUndo: () => void;
}

/** The route's waypoints in order, each with a switch for the leg that leads to it: paths or a straight line. */
export function PlannerWaypoints({ onExpand, onUndo }: Props) {
  const waypoints = useStore(plannerState, (planner) => planner.waypoints);
  const canUndo = useStore(plannerState, ({ undoStack }) => undoStack.length > 0);
  const [showsAll, setShowsAll] = useState(false);
  const [renamed, setRenamed] = useState<number | null>(null);
  const shown = showsAll ? waypoints : waypoints.slice(0, FIRST_SHOWN);
  const hidden = waypoints.length - shown.length;
  const hasMany = waypoints.length > FIRST_SHOWN;

  function toggleAll() {
    if (!showsAll) onExpand();
    setShowsAll(!showsAll);
  }

  return (
    <PlannerSection
      title={`WAYPOINTS · ${waypoints.length}`}
      help="Tap a leg symbol to switch paths or straight line"
      actions={
        <>
          {canUndo && waypoints.length > 0 && (
            <Button
              kind="quiet"
              size="small"
              Icon={Undo2}
              label="Undo"
              spoken="Undo last waypoint"
              onPress={onUndo}
              style={styles.action}
            />
          )}
          {hasMany && (
            <Button
              kind="quiet"
              size="small"
              label={showsAll ? 'Show less' : `Show all ${waypoints.length}`}
              spoken={showsAll ? 'Show fewer waypoints' : `Show all ${waypoints.length} waypoints`}
              onPress={toggleAll}
              style={styles.action}
            />
          )}
        </>
      }
    >
      <View>
        {shown.map((waypoint, i) => (
          <WaypointRow
            key={waypoint.id}
            waypoint={waypoint}
            index={i}
            count={waypoints.length}
            onRename={() => setRenamed(i)}
          />
        ))}
        {hidden > 0 && (
          <Press
            aria-label={`Show ${countWithNoun(hidden, 'more waypoint')}`}
            onPress={() => setShowsAll(true)}
            style={styles.more}
          >
            <Text style={styles.moreText}>+ {countWithNoun(hidden, 'more waypoint')}</Text>
          </Press>
        )}
        <View style={styles.next}>
          <View style={styles.dot} />
          <Text look="quiet">Tap map to add next point</Text>
        </View>
      </View>
      <WaypointNameDialog index={renamed} onClose={() => setRenamed(null)} />
    </PlannerSection>
  );
}

interface RowProps {
  waypoint: RouteWaypoint;
  index: number;
  count: number;
  onRename: () => void;
}

const ENDS = new Map([
  ['S', colours.action as string],
  ['F', '#ef4444'],
]);

function WaypointRow({ waypoint, index, count, onRename }: RowProps) {
  const { name } = waypoint;
  const label = routeWaypointMarkerLabel(index, count);
  const isDirect = segmentRoutingMode(waypoint) === 'direct';
  return (
    <View style={styles.row}>
      <View style={styles.track}>
        <View style={[styles.badge, { backgroundColor: ENDS.get(label) ?? '#2b2f2b' }]}>
          <Text maxFontSizeMultiplier={1} style={styles.badgeText}>
            {label}
          </Text>
        </View>
        {index < count - 1 && <View style={styles.connector} />}
      </View>
      <Text numberOfLines={2} style={styles.name}>
        {name}
      </Text>
      {index > 0 && (
        <IconButton
          Icon={isDirect ? ArrowUpDown : RouteIcon}
          size={18}
          colour={isDirect ? colours.orange : '#86a67b'}
          label={
            isDirect
              ? `Direct line to ${name}. Change to following paths.`
              : `Following paths to ${name}. Change to a direct line.`
          }
          onPress={() => routePlanner.toggleWaypointRoutingMode(index)}
          style={[styles.leg, isDirect && styles.direct]}
        />
      )}
      <IconButton Icon={Pencil} size={16} label={`Rename ${name}`} onPress={onRename} />
      <IconButton
        Icon={X}
        size={18}
        label={`Remove ${name}`}
        onPress={() => routePlanner.removeRouteWaypoint(index)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  action: { alignSelf: 'center', paddingHorizontal: 8 },
  row: { minHeight: 52, flexDirection: 'row', alignItems: 'center', gap: 2 },
  track: { width: 30, alignSelf: 'stretch', alignItems: 'center', justifyContent: 'center', marginRight: 8 },
  badge: {
    minWidth: 26,
    height: 26,
    borderRadius: 13,
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.16)',
    alignItems: 'center',
    justifyContent: 'center',
    zIndex: 1,
  },
  badgeText: { color: colours.white, fontSize: 12, fontWeight: '800' },
  connector: {
    position: 'absolute',
    top: '50%',
    height: '100%',
    width: 2,
    backgroundColor: 'rgba(255,255,255,0.12)',
  },
  name: { flex: 1, color: colours.text, fontSize: 15, fontWeight: '600' },
  leg: {
    borderRadius: 12,
    borderWidth: 1,
    backgroundColor: 'rgba(93,122,82,0.10)',
    borderColor: 'rgba(134,166,123,0.25)',
  },
  direct: { backgroundColor: 'rgba(251,146,60,0.10)', borderColor: 'rgba(251,146,60,0.38)' },
  more: { minHeight: 44, justifyContent: 'center', paddingLeft: 38 },
  moreText: { color: colours.leaf, fontSize: 14, fontWeight: '700' },
  next: { minHeight: 40, flexDirection: 'row', alignItems: 'center', gap: 17, paddingLeft: 9 },
  dot: { width: 12, height: 12, borderRadius: 6, borderWidth: 1.5, borderColor: colours.muted },
});
