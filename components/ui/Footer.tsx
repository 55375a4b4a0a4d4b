import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { CHARCOAL, CHARCOAL_BORDER } from '@/lib/ui/theme';

interface Props {
  children: ReactNode;
  isAboveTabs?: boolean;
}

/** Keeps a page's main button at the bottom of the screen, however long the page is. */
export function Footer({ children, isAboveTabs }: Props) {
  const { bottom } = useSafeAreaInsets();
  // Leaves room for the record button, which sticks out of the tab bar.
  const paddingBottom = isAboveTabs ? 32 : bottom + 14;
  return <View style={[styles.footer, { paddingBottom }]}>{children}</View>;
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
