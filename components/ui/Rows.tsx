import { Children, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { CHARCOAL_BORDER, CHARCOAL_CARD } from '@/lib/ui/theme';

interface Props {
  role?: 'list';
  children: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** Rows on one card, with a thin line between them. */
export function Rows({ role, children, style }: Props) {
  return (
    <View role={role} style={[styles.card, style]}>
      {Children.map(children, (row, index) => row && <View style={index > 0 && styles.rule}>{row}</View>)}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { paddingHorizontal: 14, paddingVertical: 4, borderRadius: 18, backgroundColor: CHARCOAL_CARD },
  rule: { borderTopWidth: 1, borderTopColor: CHARCOAL_BORDER },
});
