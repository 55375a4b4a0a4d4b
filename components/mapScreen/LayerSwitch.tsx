import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { ToggleRow } from '@/components/ui/ToggleRow';
import { withOpacity } from '@/lib/ui/colour';

interface Props extends ComponentProps<typeof ToggleRow> {
  accent: string;
  /** Further options, shown below the switch. */
  children?: ReactNode;
}

export const LayerSwitch = ({ children, ...row }: Props) => {
  const { accent, isOn } = row;
  const tint = { borderColor: withOpacity(accent, 0.35), backgroundColor: withOpacity(accent, 0.07) };
  return (
    <View style={[styles.card, isOn && tint]}>
      <ToggleRow {...row} />
      {children}
    </View>
  );
};

const styles = StyleSheet.create({
  card: {
    paddingHorizontal: 12,
    paddingVertical: 4,
    borderRadius: 16,
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.08)',
    backgroundColor: 'rgba(255,255,255,0.03)',
  },
});
