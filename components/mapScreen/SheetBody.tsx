import type { ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';

/** Room at the bottom of every sheet, because the record button extends above the tab bar. */
const FOOT_ROOM = 34;

/** The content of a sheet or panel over the map. It scrolls if there isn't enough room. */
export const SheetBody = ({ children }: { children: ReactNode }) => (
  <ScrollView
    bounces={false}
    keyboardShouldPersistTaps="handled"
    style={styles.body}
    contentContainerStyle={styles.content}
  >
    {children}
  </ScrollView>
);

const styles = StyleSheet.create({
  // Browsers can focus scrollable elements, and would draw an outline around this one.
  body: { flexGrow: 0, flexShrink: 1, outlineStyle: 'solid', outlineWidth: 0 },
  content: { gap: 14, paddingHorizontal: 18, paddingTop: 14, paddingBottom: FOOT_ROOM },
});
