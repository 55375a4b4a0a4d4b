import { StyleSheet } from 'react-native';
import { useStore } from 'zustand';
import { mapCamera } from '@/lib/mapScreen/mapCamera';

/** How far the record button extends above the tab bar, and so over the map. */
const RECORD_BUTTON_PX = 22;

/** The bars' distance from the bottom of the map, and their height. Larger text makes them higher. */
export const BAR_BOTTOM = RECORD_BUTTON_PX + 8;
export const BAR_PX = 62;
/** The controls' distance from the edges of the map. */
export const EDGE = 14;
/** The width of the column of buttons, and of the compass. */
const BUTTON_PX = 48;
export const BESIDE_BUTTONS = EDGE + BUTTON_PX + 8;

/** The right margin of an element at the top of the map. If the compass is visible, it leaves room for it. */
export const useRightEdge = (right: number) =>
  right + (useStore(mapCamera, ({ isRotated }) => isRotated) ? BUTTON_PX + 8 : 0);

/** The vertical gap between controls. */
export const CHROME_GAP = 12;

export const chrome = StyleSheet.create({
  /** A dark background that is readable on any map, and in sunlight. */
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
    // Keeps the buttons close together in a wide window.
    maxWidth: 692,
    minHeight: BAR_PX,
    marginHorizontal: 'auto',
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: 20,
  },
  /** In landscape, this leaves room for the buttons on the right. */
  landscape: { right: 78 },
});
