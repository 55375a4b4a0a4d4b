import type { ReactNode } from 'react';
import { StatusBar, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { CHARCOAL } from '@/lib/ui/theme';

interface Props {
  /** A row above the page's content. It stays in place when the content scrolls. */
  header: ReactNode;
  children: ReactNode;
}

/** The recorder's page before and after a walk. */
export function PhasePage({ header, children }: Props) {
  const { top } = useSafeAreaInsets();
  return (
    <View style={[styles.page, { paddingTop: top }]}>
      <StatusBar barStyle="light-content" />
      <View style={styles.header}>{header}</View>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: CHARCOAL },
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    paddingHorizontal: 16,
    paddingVertical: 12,
  },
});
