import { type ReactNode, useState } from 'react';
import { KeyboardAvoidingView, StyleSheet } from 'react-native';
import { useStore } from 'zustand';
import { TapArea } from '@/components/ui/TapArea';
import { closeOver, type MapOverlay, mapScreen, overHasGone } from '@/lib/mapScreen/mapScreen';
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

function sheetOf(over: Shown): { closeLabel: string; content: ReactNode } {
  switch (over.kind) {
    case 'hill':
      return { closeLabel: 'Close fell details', content: <HillSheet hill={over.hill} /> };
    case 'carPark':
      return { closeLabel: 'Close car park details', content: <CarParkSheet carPark={over.carPark} /> };
    case 'busStop':
      return { closeLabel: 'Close bus stop details', content: <BusStopSheet stop={over.busStop} /> };
    case 'lake':
      return { closeLabel: 'Close lake details', content: <LakeSheet lake={over.lake} /> };
    default:
      return { closeLabel: PANELS[over.kind].closeLabel, content: <MapPanel kind={over.kind} /> };
  }
}

/** Shows the open sheet or panel over the map. After it's closed, it stays mounted until it has slid out of view. */
export function MapOver() {
  const over = useStore(mapScreen, (screen) => screen.over);
  const wanted = over && over.kind !== 'record' && over.kind !== 'help' ? over : null;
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
        <TapArea aria-hidden style={styles.backdrop} onPress={() => closeOver()} />
      )}
      <SwipeableMapDetailSheet
        key={isPanel ? 'panel' : shown.kind}
        closeLabel={closeLabel}
        isLeaving={!wanted}
        limits={isPanel ? PANEL_LIMITS : undefined}
        style={isPanel && styles.panel}
        onGone={() => {
          // If the user has swiped it down, the store doesn't know yet that it's closed.
          if (mapScreen.getState().over === shown) closeOver();
          setShown(null);
          overHasGone();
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
