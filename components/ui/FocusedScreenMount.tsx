import { useIsFocused } from 'expo-router';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { CHARCOAL } from '@/lib/ui/theme';

/** Tabs stay mounted when left. This drops a heavy screen's content meanwhile and builds it afresh on return. */
export function FocusedScreenMount({ children }: { children: ReactNode }) {
  return useIsFocused() ? children : <View style={styles.empty} />;
}

const styles = StyleSheet.create({ empty: { flex: 1, backgroundColor: CHARCOAL } });
