import { StyleSheet } from 'react-native';
import { useStore } from 'zustand';
import { mapCamera } from '@/lib/mapScreen/mapCamera';

/** The record button stands so far out of the tab bar that lies under the map. */
const RECORD_BUTTON_PX = 22;

/** Where the bars stand, and how high they are until larger text makes them higher. */
export const BAR_BOTTOM = RECORD_BUTTON_PX + 8;
export const BAR_PX = 62;
/** From the edges of the map. */
export const EDGE = 14;
/** The column of buttons is so wide, and so is the compass. */
const BUTTON_PX = 48;
export const BESIDE_BUTTONS = EDGE + BUTTON_PX + 8;

/** How far a part at the top of the map may reach to the right without lying over the compass. */
export const useRightEdge = (right: number) =>
  right + (useStore(mapCamera, ({ isTurned }) => isTurned) ? BUTTON_PX + 8 : 0);

/** Between parts that stand over each other. */
export const CHROME_GAP = 12;

export const chrome = StyleSheet.create({
  /** Dark glass: readable over any map, and in the sun. */
  glass: {
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.1)',
    backgroundColor: 'rgba(17,19,17,0.94)',
    boxShadow: '0 4px 14px rgba(0,0,0,0.35)',
  },
  bar: {
    position: 'absolute',
    left: 14,
    right: 14,
    bottom: BAR_BOTTOM,
    // Its buttons stay together in a wide window.
    maxWidth: 692,
    minHeight: BAR_PX,
    marginHorizontal: 'auto',
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: 20,
  },
  /** On its side the phone has its buttons at the right. */
  landscape: { right: 78 },
});
