import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStore } from 'zustand';
import { MAP_UI_FONT_SCALE_LIMIT } from '@/components/maps/MapText';
import { GenerateRouteModal } from '@/components/routes/GenerateRouteModal';
import { RoutePlannerSheet } from '@/components/routes/RoutePlannerSheet';
import { FontScaleLimit } from '@/components/ui/Text';
import { setMapInsets } from '@/lib/mapScreen/mapCamera';
import { finishMapLoading, mapLoading } from '@/lib/mapScreen/mapLoading';
import { mapScreen, openOverlay, pressGuard } from '@/lib/mapScreen/mapScreen';
import { areRoutesSuggested, setPlannerPlace } from '@/lib/mapScreen/presses';
import { mapData } from '@/lib/maps/mapData';
import { plannerState } from '@/lib/routes/plannerState';
import { routeGenerator } from '@/lib/routes/routeGenerator';
import { routePlanner } from '@/lib/routes/routePlanner';
import { TouchListener } from '@/platform/touchListener';
import { mayStartRecording } from '@/tasks/routeHandOff';
import { ControlBar } from './ControlBar';
import { BAR_BOTTOM, BAR_PX, BESIDE_BUTTONS, CHROME_GAP } from './chromeStyles';
import { MapBanners } from './MapBanners';
import { MapCanvas } from './MapCanvas';
import { MapHelpModal } from './MapHelpModal';
import { MapLoadingScreen } from './MapLoadingScreen';
import { MapOverlaySheet } from './MapOverlaySheet';
import { MapPickPrompt } from './MapPickPrompt';
import { MapStatusBar } from './MapStatusBar';
import { CHIP_PX, NextLegChip } from './NextLegChip';
import { OfflineSelectionCard } from './OfflineSelectionCard';
import { RecordActivityModal } from './RecordActivityModal';
import { RouteBar } from './RouteBar';
import { HelpButton, UtilityStack } from './UtilityStack';
import { useMapHandOffs } from './useMapHandOffs';
import { useMapScreenEffects } from './useMapScreenEffects';

/** Opens the choice of activity type. After that, the planned route is passed to the recorder. */
function startActivityFromPlanner() {
  if (!mayStartRecording()) return;
  routePlanner.setOpen(false);
  openOverlay({ kind: 'record' });
}

/** Explains what the next tap on the map chooses for a generated route. Null if it doesn't choose anything. */
function choiceOn(generator: ReturnType<typeof routeGenerator.state.getState>) {
  if (generator.autoRoutePickTarget) {
    return {
      title: `Choose ${generator.autoRoutePickTarget}`,
      text: 'Tap the map, a fell, car park or bus stop',
      cancelLabel: 'Cancel choosing route point',
      onCancel: routeGenerator.cancelPick,
    };
  }
  if (!areRoutesSuggested(generator) || generator.generateRouteModalVisible) return null;
  return {
    title: 'Suggested routes',
    text: 'Tap a route to choose it',
    cancelLabel: 'Close suggested routes',
    onCancel: routeGenerator.clearSuggestions,
  };
}

export function MapScreen() {
  const { top } = useSafeAreaInsets();
  const { mapOverlaysReady, progress } = useStore(mapLoading);
  const fells = useStore(mapData, (data) => data.fells);
  const overlay = useStore(mapScreen, (screen) => screen.overlay?.kind);
  const generator = useStore(routeGenerator.state);
  const choice = choiceOn(generator);
  useMapScreenEffects();
  useMapHandOffs();
  useEffect(() => setMapInsets({ top, bottom: 0 }), [top]);
  return (
    <FontScaleLimit value={MAP_UI_FONT_SCALE_LIMIT}>
      <TouchListener
        onStart={pressGuard.trackTouchStart}
        onEnd={pressGuard.trackTouchEnd}
        style={styles.screen}
      >
        <MapStatusBar isOverDark={!mapOverlaysReady} />
        <MapCanvas compassRight={BESIDE_BUTTONS} />
        {/* Suggested routes need the room, and hide the plan that the bars are for. */}
        {!(choice && areRoutesSuggested(generator)) && <Bars />}
        <MapBanners top={top}>{choice && <MapPickPrompt {...choice} />}</MapBanners>
        <UtilityStack top={top} />
        <MapOverlaySheet />
        <RoutePlannerSheet
          fellsGeoJSON={fells}
          onStartActivity={startActivityFromPlanner}
          onPlaceChange={setPlannerPlace}
          onInteractionStart={pressGuard.armSheetTouchGuard}
          suppressMapPresses={pressGuard.suppressMapPresses}
        />
        <GenerateRouteModal onInteraction={pressGuard.armSheetTouchGuard} />
        {overlay === 'record' && <RecordActivityModal />}
        {overlay === 'help' && <MapHelpModal />}
        {!mapOverlaysReady && <MapLoadingScreen progress={progress} onContinue={finishMapLoading} />}
      </TouchListener>
    </FontScaleLimit>
  );
}

/** The bar at the bottom of the map, which depends on what the user is doing. */
function Bars() {
  const isPositioning = useStore(mapScreen, ({ square }) => square !== null);
  const { planningActive, isOpen } = useStore(plannerState);
  const [barPx, setBarPx] = useState(BAR_PX);
  if (isPositioning) return <OfflineSelectionCard />;
  if (isOpen) return null;
  const overBar = BAR_BOTTOM + barPx + CHROME_GAP;
  return planningActive ? (
    <>
      <RouteBar onHeight={setBarPx} />
      <NextLegChip bottom={overBar} />
      <HelpButton bottom={overBar + CHIP_PX + CHROME_GAP} />
    </>
  ) : (
    <>
      <ControlBar onHeight={setBarPx} />
      <HelpButton bottom={overBar} />
    </>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1 } });
