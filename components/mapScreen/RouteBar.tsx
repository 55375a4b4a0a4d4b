import { useNavigationState } from 'expo-router/react-navigation';
import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import Redo2 from 'lucide-react-native/icons/redo-2';
import RouteIcon from 'lucide-react-native/icons/route';
import Undo2 from 'lucide-react-native/icons/undo-2';
import X from 'lucide-react-native/icons/x';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useStore } from 'zustand';
import { IconButton } from '@/components/ui/IconButton';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { pressGuard } from '@/lib/mapScreen/mapScreen';
import {
  amendRoute,
  type DisplayedRoute,
  isRouteReady,
  type PlannerState,
  plannerState,
} from '@/lib/routes/plannerState';
import { formatRouteDuration } from '@/lib/routes/routeFigures';
import { routePlanner } from '@/lib/routes/routePlanner';
import { countWithNoun } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';
import { chrome } from './chromeStyles';
import { useMapControl } from './useMapControl';

function metaLine(planner: PlannerState): string {
  const { route, waypoints, isRouting } = planner;
  const { stats } = route;
  // The map still shows the previous line, which leaves out the newest points.
  if (stats && !isRouting && !isRouteReady(planner)) return 'No path joins all the points';
  if (stats && stats.distance > 0) {
    const time = stats.elevationUnavailable
      ? 'Terrain data unavailable'
      : formatRouteDuration(stats.duration);
    return `${(stats.distance / 1000).toFixed(1)} km · ${time}`;
  }
  const count = waypoints.length;
  if (count === 0) return 'Tap the map to add your first point';
  return `${countWithNoun(count, 'point')} · Tap map to continue`;
}

function leave({ line }: DisplayedRoute, isToActivity: boolean) {
  pressGuard.suppressMapPresses();
  if (isToActivity) {
    amendRoute(line, () => ({ openedFromActivity: false }));
    navigation.back('/mytrails');
  } else {
    routePlanner.setPlanning(false);
    routePlanner.setOpen(false);
  }
}

/** A summary of the planned route, with buttons to edit it, to undo and redo changes, and to close it. */
export function RouteBar({ onHeight }: { onHeight: (px: number) => void }) {
  const planner = useStore(plannerState);
  const { routeName, undoStack, redoStack, route } = planner;
  const { width, height, fontScale } = useWindowDimensions();
  const isCompact = width < 360 || fontScale >= 1.6;
  // If the user has opened another tab since, going back would lead to that tab and not to the activity.
  const isStepBack = useNavigationState(({ history }) => history?.length === 1);
  const isFromActivity = route.openedFromActivity && isStepBack;
  const colourOf = (steps: unknown[]) => (steps.length > 0 ? '#d6e5d1' : '#647064');
  return (
    <View
      {...useMapControl('route-bar', onHeight)}
      style={[chrome.bar, chrome.glass, styles.bar, width > height && chrome.landscape]}
    >
      <Press
        aria-label={`Edit route ${routeName}`}
        accessibilityHint="Opens waypoints and route settings"
        onPress={() => {
          pressGuard.suppressMapPresses();
          routePlanner.setOpen(true);
        }}
        style={[styles.summary, isCompact && styles.compact]}
      >
        <RouteIcon size={22} color={colours.leaf} />
        {!isCompact && (
          <View style={styles.texts}>
            <Text numberOfLines={1} look="item">
              {routeName || 'Draft route'}
            </Text>
            <Text numberOfLines={2} look="tiny">
              {metaLine(planner)}
            </Text>
          </View>
        )}
        {!isCompact && planner.waypoints.length > 0 && <Text style={styles.edit}>Edit</Text>}
      </Press>
      <View role="toolbar" aria-label="Route edit history" style={styles.history}>
        <IconButton
          Icon={Undo2}
          label="Undo last route edit"
          colour={colourOf(undoStack)}
          size={20}
          disabled={undoStack.length === 0}
          onPress={routePlanner.undoRouteEdit}
        />
        <IconButton
          Icon={Redo2}
          label="Redo last route edit"
          colour={colourOf(redoStack)}
          size={20}
          disabled={redoStack.length === 0}
          onPress={routePlanner.redoRouteEdit}
        />
      </View>
      <Press
        aria-label={isFromActivity ? 'Back to activity' : 'Close route planning'}
        accessibilityHint={
          isFromActivity ? 'Returns to the activity details' : 'Your route stays visible and can be resumed'
        }
        onPress={() => leave(route, isFromActivity)}
        style={styles.close}
      >
        {isFromActivity ? (
          <ChevronLeft size={20} color={colours.soft} />
        ) : (
          <X size={20} color={colours.soft} />
        )}
        <Text style={styles.closeText}>{isFromActivity ? 'Back' : 'Close'}</Text>
      </Press>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { paddingRight: 4 },
  summary: {
    flex: 1,
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingVertical: 8,
    paddingLeft: 14,
  },
  compact: { justifyContent: 'center', paddingLeft: 0 },
  texts: { flex: 1, gap: 1 },
  edit: {
    paddingHorizontal: 8,
    paddingVertical: 4,
    borderRadius: 8,
    overflow: 'hidden',
    backgroundColor: 'rgba(167,195,156,0.14)',
    color: colours.leaf,
    fontSize: 12,
    fontWeight: '700',
  },
  history: { flexDirection: 'row', marginLeft: 4 },
  close: { minWidth: 48, minHeight: 52, alignItems: 'center', justifyContent: 'center', gap: 1 },
  closeText: { color: colours.soft, fontSize: 11, fontWeight: '600' },
});
