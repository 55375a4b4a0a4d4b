import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { CHARCOAL, CHARCOAL_BORDER } from '@/lib/ui/theme';

/** Keeps the way on in reach, however long the page above it is. */
export function Footer({ children }: { children: ReactNode }) {
  const { bottom } = useSafeAreaInsets();
  return <View style={[styles.footer, { paddingBottom: bottom + 14 }]}>{children}</View>;
}

const styles = StyleSheet.create({
  footer: {
    gap: 10,
    paddingHorizontal: 16,
    paddingTop: 12,
    borderTopWidth: 1,
    borderTopColor: CHARCOAL_BORDER,
    backgroundColor: CHARCOAL,
  },
});
