import { type ReactNode, useState } from 'react';
import { KeyboardAvoidingView, StyleSheet } from 'react-native';
import { useStore } from 'zustand';
import { TapArea } from '@/components/ui/TapArea';
import { closeOverlay, type MapOverlay, mapScreen, onOverlayHidden } from '@/lib/mapScreen/mapScreen';
import { BusStopSheet } from './BusStopSheet';
import { CarParkSheet } from './CarParkSheet';
import { HillSheet } from './HillSheet';
import { LakeSheet } from './LakeSheet';
import { MapPanel, PANELS } from './MapPanel';
import { SwipeableMapDetailSheet } from './SwipeableMapDetailSheet';

/** Panels close with a shorter and slower swipe than the smaller sheets. */
const PANEL_LIMITS = { distance: 55, speed: 0.6 };

/** These slide up from the bottom of the map. The others are modals. */
type Shown = Exclude<MapOverlay, { kind: 'record' | 'help' }>;

function sheetOf(overlay: Shown): { closeLabel: string; content: ReactNode } {
  switch (overlay.kind) {
    case 'hill':
      return { closeLabel: 'Close fell details', content: <HillSheet hill={overlay.hill} /> };
    case 'carPark':
      return { closeLabel: 'Close car park details', content: <CarParkSheet carPark={overlay.carPark} /> };
    case 'busStop':
      return { closeLabel: 'Close bus stop details', content: <BusStopSheet stop={overlay.busStop} /> };
    case 'lake':
      return { closeLabel: 'Close lake details', content: <LakeSheet lake={overlay.lake} /> };
    default:
      return { closeLabel: PANELS[overlay.kind].closeLabel, content: <MapPanel kind={overlay.kind} /> };
  }
}

/** Shows the open sheet or panel over the map. After it's closed, it stays mounted until it has slid out of view. */
export function MapOverlaySheet() {
  const overlay = useStore(mapScreen, (screen) => screen.overlay);
  const wanted = overlay && overlay.kind !== 'record' && overlay.kind !== 'help' ? overlay : null;
  const [shown, setShown] = useState<Shown | null>(null);
  if (wanted && wanted !== shown) setShown(wanted);
  if (!shown) return null;

  const isPanel = shown.kind in PANELS;
  const { closeLabel, content } = sheetOf(shown);
  return (
    // Keeps the search field visible above the keyboard.
    <KeyboardAvoidingView behavior="padding" style={styles.frame}>
      {isPanel && wanted && (
        // Screen readers use the panel's close button instead.
        <TapArea aria-hidden style={styles.backdrop} onPress={() => closeOverlay()} />
      )}
      <SwipeableMapDetailSheet
        key={isPanel ? 'panel' : shown.kind}
        closeLabel={closeLabel}
        isClosing={!wanted}
        limits={isPanel ? PANEL_LIMITS : undefined}
        style={isPanel && styles.panel}
        onClosed={() => {
          // If the user has swiped it down, the store doesn't know yet that it's closed.
          if (mapScreen.getState().overlay === shown) closeOverlay();
          setShown(null);
          onOverlayHidden();
        }}
      >
        {content}
      </SwipeableMapDetailSheet>
    </KeyboardAvoidingView>
  );
}

const styles = StyleSheet.create({
  frame: { ...StyleSheet.absoluteFill, justifyContent: 'flex-end', pointerEvents: 'box-none' },
  backdrop: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(0,0,0,0.4)' },
  panel: { maxHeight: '82%', backgroundColor: '#171917' },
});
