import type { LucideIcon } from 'lucide-react-native';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { CHARCOAL_CARD, CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';

export interface WeatherStat {
  Icon?: LucideIcon;
  /** Letters in place of an icon. */
  mark?: string;
  label: string;
  value: string | number;
  unit?: string;
  color: string;
  explanation: string;
  guidance: string;
}

/** A weather figure. Pressing it shows an explanation. */
export function StatCard({ stat }: { stat: WeatherStat }) {
  const { Icon, mark, label, value, unit, color, explanation, guidance } = stat;
  const [isOpen, setOpen] = useState(false);
  const Chevron = isOpen ? ChevronUp : ChevronDown;
  return (
    <Press
      aria-expanded={isOpen}
      onPress={() => setOpen(!isOpen)}
      style={[styles.card, isOpen && styles.open]}
    >
      <View style={styles.head}>
        {Icon && <Icon size={16} color={colours.muted} />}
        {mark && (
          <Text aria-hidden style={styles.mark}>
            {mark}
          </Text>
        )}
        <Text numberOfLines={1} adjustsFontSizeToFit style={styles.label}>
          {label}
        </Text>
        <Chevron size={16} color={colours.faint} />
      </View>
      <Text style={[styles.value, { color }]}>
        {value}
        {unit && <Text style={styles.unit}> {unit}</Text>}
      </Text>
      {isOpen && (
        <>
          <Text style={styles.text}>{explanation}</Text>
          <View style={styles.guidance}>
            <Text style={styles.label}>Good to know:</Text>
            <Text style={styles.hint}>{guidance}</Text>
          </View>
        </>
      )}
    </Press>
  );
}

const styles = StyleSheet.create({
  card: {
    // Two cards fit in a row.
    flexBasis: '46%',
    flexGrow: 1,
    gap: 6,
    padding: 13,
    borderRadius: 16,
    borderWidth: 1,
    borderColor: 'transparent',
    backgroundColor: CHARCOAL_CARD,
  },
  open: { borderColor: 'rgba(167,195,156,0.35)', backgroundColor: CHARCOAL_ELEVATED },
  head: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  mark: { color: colours.muted, fontSize: 11, fontWeight: '800' },
  label: {
    flex: 1,
    color: colours.muted,
    fontSize: 12,
    fontWeight: '700',
    letterSpacing: 0.6,
    textTransform: 'uppercase',
  },
  value: { fontSize: 24, fontWeight: '800', fontVariant: ['tabular-nums'] },
  unit: { color: colours.muted, fontSize: 14, fontWeight: '600' },
  text: { color: colours.soft, fontSize: 14, lineHeight: 20 },
  guidance: { gap: 4, padding: 10, borderRadius: 10, backgroundColor: 'rgba(255,255,255,0.05)' },
  hint: { color: colours.soft, fontSize: 14, lineHeight: 20, fontStyle: 'italic' },
});
