import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { CHARCOAL_BORDER } from '@/lib/ui/theme';

/** A row that scrolls sideways, up to the edges of its card. */
export const Strip = ({ gap = 0, children }: { gap?: number; children: ReactNode }) => (
  <ScrollView
    horizontal
    showsHorizontalScrollIndicator={false}
    // In a browser, the arrow keys then scroll the row when it has the focus.
    tabIndex={0}
    style={styles.strip}
    contentContainerStyle={[styles.cells, { gap }]}
  >
    {children}
  </ScrollView>
);

export const StripCell = ({ label, children }: { label: string; children: ReactNode }) => (
  <View accessible role="img" aria-label={label} style={styles.cell}>
    {children}
  </View>
);

const CARD_PADDING = 14;

const styles = StyleSheet.create({
  strip: { flexGrow: 0, marginHorizontal: -CARD_PADDING },
  cells: { paddingHorizontal: CARD_PADDING },
  cell: {
    minWidth: 66,
    alignItems: 'center',
    gap: 5,
    paddingHorizontal: 8,
    borderRightWidth: StyleSheet.hairlineWidth,
    borderRightColor: CHARCOAL_BORDER,
  },
});
