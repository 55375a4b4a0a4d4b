import { StyleSheet } from 'react-native';

/** The record button stands so far out of the tab bar that lies under the map. */
const RECORD_BUTTON_PX = 22;

/** Where the bars stand, and how high they are until larger text makes them higher. */
export const BAR_BOTTOM = RECORD_BUTTON_PX + 8;
export const BAR_PX = 62;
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
