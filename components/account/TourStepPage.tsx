import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import { colours } from '@/lib/ui/theme';
import type { TourStep } from './tourSteps';

/** What a step of the tour says. The colour is that of its eyebrow and icons. */
export function TourStepPage({ step, colour }: { step: TourStep; colour: string }) {
  const { eyebrow, title, body, items, tip } = step;
  return (
    <>
      <Text style={[styles.eyebrow, { color: colour }]}>{eyebrow}</Text>
      <Text role="heading" style={styles.title}>
        {title}
      </Text>
      <Text style={styles.body}>{body}</Text>
      <View style={styles.items}>
        {items.map(({ icon: Icon, label, copy }) => (
          <View key={label} style={styles.item}>
            <View style={styles.icon}>
              <Icon size={20} color={colour} />
            </View>
            <View style={styles.words}>
              <Text style={styles.label}>{label}</Text>
              <Text style={styles.copy}>{copy}</Text>
            </View>
          </View>
        ))}
      </View>
      {tip && (
        <View style={styles.tip}>
          <tip.icon size={18} color={colour} />
          <Text style={[styles.copy, styles.words]}>{tip.copy}</Text>
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  eyebrow: { fontSize: 12, fontWeight: '700', letterSpacing: 1.2, textTransform: 'uppercase' },
  title: {
    marginTop: 8,
    fontSize: 25,
    lineHeight: 31,
    fontWeight: '800',
    letterSpacing: -0.4,
    color: colours.text,
  },
  body: { marginTop: 10, fontSize: 15, lineHeight: 23, color: '#b6c0cd' },
  items: { marginTop: 20, gap: 16 },
  item: { flexDirection: 'row', gap: 14 },
  icon: {
    width: 44,
    height: 44,
    borderRadius: 14,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(157,180,146,0.1)',
  },
  words: { flex: 1 },
  label: { fontSize: 15, fontWeight: '700', color: colours.text },
  copy: { fontSize: 14, lineHeight: 20, color: colours.muted },
  tip: {
    marginTop: 22,
    flexDirection: 'row',
    gap: 12,
    padding: 14,
    borderRadius: 12,
    borderLeftWidth: 3,
    borderLeftColor: '#86a679',
    backgroundColor: 'rgba(134,166,121,0.08)',
  },
});
