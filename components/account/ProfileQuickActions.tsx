import type { LucideIcon } from 'lucide-react-native';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { readableAccent } from '@/lib/ui/theme';

export interface ProfileQuickAction {
  /** Must be unique, since it is also the key. */
  label: string;
  Icon: LucideIcon;
  disabled?: boolean;
  onPress: () => void;
}

interface Props {
  actions: ProfileQuickAction[];
  /** "#rrggbb". */
  accent: string;
  borderColor: string;
  /** Adds margins around the buttons. */
  inset?: boolean;
}

const IN_FIRST_ROW = 3;

/** Buttons on a walker's card that lead to their other pages: three in the first row, the rest below. */
export function ProfileQuickActions({ actions, accent, borderColor, inset = true }: Props) {
  const colour = readableAccent(accent);
  const rows = [actions.slice(0, IN_FIRST_ROW), actions.slice(IN_FIRST_ROW)].filter(
    ({ length }) => length > 0,
  );
  return (
    <View style={[styles.rows, inset && styles.inset]}>
      {rows.map((row, at) => (
        <View key={row[0]!.label} style={styles.row}>
          {row.map(({ label, Icon, disabled, onPress }) => (
            <Press
              key={label}
              aria-label={label}
              disabled={disabled}
              onPress={onPress}
              style={[styles.pill, at === 0 ? styles.wide : styles.third, { borderColor }]}
            >
              <Icon size={13} strokeWidth={2} color={colour} />
              <Text
                numberOfLines={1}
                adjustsFontSizeToFit
                maxFontSizeMultiplier={1.3}
                style={[styles.label, { color: colour }]}
              >
                {label}
              </Text>
            </Press>
          ))}
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  rows: { gap: 7, marginTop: 10 },
  inset: { marginHorizontal: 18, marginBottom: 16 },
  row: { flexDirection: 'row', justifyContent: 'center', gap: 7 },
  pill: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 5,
    paddingHorizontal: 8,
    borderRadius: 22,
    borderWidth: 1,
    backgroundColor: 'rgba(255,255,255,0.03)',
  },
  wide: { flexGrow: 1 },
  third: { minWidth: '32%' },
  label: { flexShrink: 1, fontSize: 12, fontWeight: '600' },
});
