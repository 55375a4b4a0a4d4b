import type { LucideIcon } from 'lucide-react-native';
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { withOpacity } from '@/lib/ui/colour';
import { colours } from '@/lib/ui/theme';
import { Press } from './Press';
import { Text } from './Text';

interface Props {
  label: string;
  isOn: boolean;
  onPress: () => void;
  /** The colour of the chip when it is on, as "#rrggbb". */
  colour?: string;
  Icon?: LucideIcon;
  /** Shown after the label. */
  count?: number;
  spoken?: string;
  /** "checkbox" if several chips can be on at once, "radio" if only one can. */
  role?: 'checkbox' | 'radio';
  disabled?: boolean;
}

/** A filter or a choice that is on or off. */
export function Chip(props: Props) {
  const { label, isOn, onPress, colour = colours.leaf, Icon, count, role = 'radio', disabled } = props;
  const textColour = isOn ? colour : colours.soft;
  return (
    <Press
      role={role}
      aria-label={props.spoken ?? (count === undefined ? label : `${label}, ${count}`)}
      aria-checked={isOn}
      disabled={disabled}
      onPress={onPress}
      hitSlop={{ top: 4, bottom: 4 }}
      style={[styles.chip, isOn && { backgroundColor: withOpacity(colour, 0.16), borderColor: colour }]}
    >
      {Icon && <Icon size={16} color={textColour} />}
      <Text style={[styles.label, { color: textColour }]}>{label}</Text>
      {count !== undefined && <Text style={styles.count}>{count}</Text>}
    </Press>
  );
}

interface RowProps {
  /** Tells screen readers what the chips are for. */
  label: string;
  /** Wraps onto several lines. Otherwise the row scrolls sideways, up to the edges of the screen. */
  wraps?: boolean;
  children: ReactNode;
}

export function ChipRow({ label, wraps = false, children }: RowProps) {
  return wraps ? (
    <View role="group" aria-label={label} style={[styles.row, styles.lines]}>
      {children}
    </View>
  ) : (
    <ScrollView
      horizontal
      role="group"
      aria-label={label}
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={styles.scroll}
      contentContainerStyle={[styles.row, styles.edges]}
    >
      {children}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  chip: {
    minHeight: 40,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 7,
    paddingHorizontal: 14,
    borderRadius: 20,
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.12)',
  },
  label: { fontSize: 14, fontWeight: '600' },
  count: { color: colours.muted, fontSize: 13, fontWeight: '600' },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingVertical: 4 },
  lines: { flexWrap: 'wrap' },
  scroll: { flexGrow: 0, marginHorizontal: -16 },
  edges: { paddingHorizontal: 16 },
});
