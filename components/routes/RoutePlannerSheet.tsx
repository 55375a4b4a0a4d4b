import { useEffect, useRef, useState } from 'react';
import { Animated, ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStore } from 'zustand';
import { MAP_UI_FONT_SCALE_LIMIT } from '@/components/maps/MapText';
import { Press } from '@/components/ui/Press';
import { FontScaleLimit, Text } from '@/components/ui/Text';
import {
  isPlannerBesideMap,
  PLANNER_WIDTH,
  type PlannerPlace,
  plannerSheetHeights,
} from '@/lib/routes/plannerSheet';
import { plannerState } from '@/lib/routes/plannerState';
import type { HillFeatures } from '@/lib/routes/routeHills';
import { routePlanner, routeShown } from '@/lib/routes/routePlanner';
import { CHARCOAL_BORDER, CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { useCloseKey } from '@/platform/backKey';
import { LoadRouteSheet } from './LoadRouteSheet';
import { PlannerHeader } from './PlannerHeader';
import { PlannerStats } from './PlannerStats';
import { PlannerTools } from './PlannerTools';
import { PlannerWaypoints } from './PlannerWaypoints';
import { RoutingSettings } from './RoutingSettings';
import { SafetyDialog } from './SafetyDialog';
import { useExpandingSheet } from './useExpandingSheet';
import { type PlannerActions, usePlannerActions } from './usePlannerActions';

interface Props {
  /** The map's hills. */
  fellsGeoJSON: HillFeatures | null;
  onStartActivity: () => void;
  /** Tells the map where the sheet is, so that it ignores touches there. */
  onPlaceChange?: (place: PlannerPlace) => void;
  /** Called when the user starts to scroll the sheet's content. */
  onInteractionStart?: () => void;
  /** Called for buttons that close the sheet. A second tap on them would add a point to the map below. */
  suppressMapPresses?: () => void;
}

/** The planned route's details, in a sheet over the map. Stays mounted while it's closed. */
export function RoutePlannerSheet(props: Props) {
  const isOpen = useStore(plannerState, (planner) => planner.isOpen);
  const [isRiskAccepted, setRiskAccepted] = useState(false);
  const [isSavingRisk, setSavingRisk] = useState(false);
  const actions = usePlannerActions({ onRiskyRoute: () => setSavingRisk(true) });
  return (
    <FontScaleLimit value={MAP_UI_FONT_SCALE_LIMIT}>
      {isOpen && (
        <OpenSheet
          {...props}
          actions={actions}
          isRiskAccepted={isRiskAccepted}
          onRiskAccepted={() => setRiskAccepted(true)}
        />
      )}
      <LoadRouteSheet fells={props.fellsGeoJSON} onImport={actions.handleLoadGpx} />
      <SafetyDialog
        visible={isSavingRisk}
        title="Save Shortest Route?"
        subtitle="Final safety confirmation"
        checkboxLabel="I confirm I have researched this route and understand the risks involved"
        confirmLabel="Save Route"
        onConfirm={actions.saveDespiteRisk}
        onClose={() => setSavingRisk(false)}
      >
        <Text style={styles.risk}>
          This route was planned using Shortest Distance. It will be saved with a permanent safety warning
          reminding you it may include dangerous or inaccessible terrain.
        </Text>
      </SafetyDialog>
    </FontScaleLimit>
  );
}

interface OpenProps extends Props {
  actions: PlannerActions;
  isRiskAccepted: boolean;
  onRiskAccepted: () => void;
}

/** When a modal closes, browsers return the focus to its button and scroll there. Wait until that is over. */
const CHOOSER_CLOSED_MS = 400;

function OpenSheet({ fellsGeoJSON, actions, isRiskAccepted, onRiskAccepted, ...props }: OpenProps) {
  const { width, height } = useWindowDimensions();
  const { top, bottom } = useSafeAreaInsets();
  const content = useRef<ScrollView>(null);
  const [isExpanded, setExpanded] = useState(false);
  const heights = plannerSheetHeights({ width, height, top });
  const isBeside = isPlannerBesideMap({ width, height });

  function close() {
    props.suppressMapPresses?.();
    routePlanner.setOpen(false);
  }

  /** Closes the sheet, too, if no waypoint is left. */
  function undo() {
    props.suppressMapPresses?.();
    routePlanner.undoRouteEdit();
  }

  useCloseKey(() => {
    close();
    return true;
  });

  function collapse() {
    setExpanded(false);
    content.current?.scrollTo({ y: 0 });
  }

  // Scroll to the top, where the new route's figures are.
  useEffect(
    () =>
      routeShown.subscribe(() => setTimeout(() => content.current?.scrollTo({ y: 0 }), CHOOSER_CLOSED_MS)),
    [],
  );

  const sheet = useExpandingSheet({
    height: isExpanded ? heights.expanded : heights.collapsed,
    isExpanded,
    onRelease(release) {
      if (release === 'expand') setExpanded(true);
      else if (release === 'collapse') collapse();
      else if (release === 'close') close();
    },
  });

  function toggle() {
    if (sheet.isJustReleased()) return;
    if (isExpanded) collapse();
    else setExpanded(true);
  }

  return (
    <Animated.View
      style={[styles.place, isBeside && styles.beside, { transform: [{ translateY: sheet.offset }] }]}
      onLayout={({ nativeEvent: { layout } }) =>
        props.onPlaceChange?.({ top: layout.y, right: isBeside ? layout.x + layout.width : null })
      }
    >
      <Animated.View style={[styles.sheet, { height: sheet.height }]}>
        <View {...sheet.panHandlers}>
          <Press
            aria-label={isExpanded ? 'Shrink route planner' : 'Expand route planner'}
            aria-expanded={isExpanded}
            onPress={toggle}
            style={styles.grip}
          >
            <View style={styles.handle} />
          </Press>
        </View>
        <ScrollView
          ref={content}
          keyboardShouldPersistTaps="handled"
          onScrollBeginDrag={props.onInteractionStart}
          contentContainerStyle={[styles.content, { paddingBottom: bottom + 40 }]}
        >
          <PlannerHeader onClose={close} />
          <PlannerStats fells={fellsGeoJSON} />
          <PlannerWaypoints onExpand={() => setExpanded(true)} onUndo={undo} />
          <RoutingSettings isRiskAccepted={isRiskAccepted} onRiskAccepted={onRiskAccepted} />
          <PlannerTools actions={actions} onStartActivity={props.onStartActivity} />
        </ScrollView>
      </Animated.View>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  place: { position: 'absolute', left: 0, right: 0, bottom: 0 },
  beside: { left: 12, right: 'auto', width: PLANNER_WIDTH },
  sheet: {
    overflow: 'hidden',
    borderTopLeftRadius: 24,
    borderTopRightRadius: 24,
    borderWidth: 1,
    borderBottomWidth: 0,
    borderColor: CHARCOAL_BORDER,
    backgroundColor: CHARCOAL_CARD,
    boxShadow: '0 -6px 24px rgba(0,0,0,0.4)',
  },
  grip: { height: 44, alignItems: 'center', justifyContent: 'center' },
  handle: { width: 40, height: 4, borderRadius: 2, backgroundColor: colours.faint },
  content: { gap: 22, paddingHorizontal: 16 },
  risk: { color: colours.soft, fontSize: 14, lineHeight: 20 },
});
