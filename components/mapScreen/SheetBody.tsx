import type { ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';

/** The record button stands out of the tab bar into the foot of every sheet. */
const FOOT_ROOM = 34;

/** The content of a sheet or panel over the map; scrolls when there isn't room for all of it. */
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
  // Browsers focus what scrolls, and would draw a frame around it.
  body: { flexGrow: 0, flexShrink: 1, outlineStyle: 'solid', outlineWidth: 0 },
  content: { gap: 14, paddingHorizontal: 18, paddingTop: 14, paddingBottom: FOOT_ROOM },
});
