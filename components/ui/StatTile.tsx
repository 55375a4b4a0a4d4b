import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { Text } from './Text';

interface Props {
  label: string;
  value: string;
  /** A unit or note. */
  sub?: string;
  /** "#rrggbb". */
  color: string;
  icon?: ReactNode;
}

export function StatTile({ label, value, sub, color, icon }: Props) {
  return (
    <View accessible style={[styles.tile, { borderColor: `${color}22` }]}>
      {icon}
      <Text numberOfLines={1} adjustsFontSizeToFit style={[styles.value, { color }]}>
        {value}
      </Text>
      {sub ? (
        <Text numberOfLines={1} style={[styles.sub, { color: `${color}cc` }]}>
          {sub}
        </Text>
      ) : null}
      <Text style={styles.label}>{label}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  tile: {
    flex: 1,
    minWidth: 70,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 2,
    paddingHorizontal: 4,
    paddingVertical: 12,
    borderRadius: 16,
    borderWidth: 1,
    backgroundColor: CHARCOAL_CARD,
  },
  value: { fontSize: 24, fontWeight: '800', letterSpacing: -0.4, fontVariant: ['tabular-nums'] },
  sub: { fontSize: 12, fontWeight: '600', textAlign: 'center' },
  label: {
    color: colours.muted,
    fontSize: 11,
    fontWeight: '700',
    letterSpacing: 0.6,
    textAlign: 'center',
    textTransform: 'uppercase',
  },
});
