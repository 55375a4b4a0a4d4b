import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { Press } from '@/components/ui/Press';
import { Segments } from '@/components/ui/Segments';
import { Text } from '@/components/ui/Text';
import type { HillListRow } from '@/lib/mapScreen/hillListRows';
import { exitSummitProgress, mapHillFilter, setProgressMode } from '@/lib/mapScreen/summitProgress';
import { withOpacity } from '@/lib/ui/colour';
import { formatCount } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';

const MODES = [
  { key: 'all', label: 'All', spoken: 'Show all peaks' },
  { key: 'remaining', label: 'Still to summit', spoken: 'Show still to summit peaks' },
  { key: 'summited', label: 'Summited', spoken: 'Show summited peaks' },
] as const;

/** Lets users choose whether to see all hills of the list, or only climbed or unclimbed ones. */
export function ProgressModes({ colour }: { colour: string }) {
  const shown = useStore(mapHillFilter, ({ progress }) => progress?.mode ?? null);
  return (
    <Segments
      setting="Peaks shown"
      options={MODES}
      chosen={shown}
      onChoose={setProgressMode}
      colour={colour}
    />
  );
}

export const ExitProgress = () => (
  <Press aria-label="Exit summit progress" onPress={exitSummitProgress} style={styles.exit}>
    <Text style={styles.exitText}>Exit</Text>
  </Press>
);

const HINT = 'Green rings are summited · muted cairns are still to summit';

interface Props {
  list: HillListRow;
  count: { total: number; summited: number } | undefined;
}

export function ProgressCard({ list: { label, colour }, count }: Props) {
  const progress = useStore(mapHillFilter, (choice) => choice.progress);
  const { total = 0, summited = 0 } = count ?? {};
  const climbed = count ? `You have climbed ${formatCount(summited)} of ${formatCount(total)} · ` : '';
  return (
    <View style={[styles.card, { borderColor: withOpacity(colour, 0.4) }]}>
      <View style={styles.head}>
        <Text style={[styles.title, { color: colour }]}>{label} progress</Text>
        <ExitProgress />
      </View>
      <Text style={styles.hint}>
        {progress?.loading ? 'Loading your summits…' : (progress?.error ?? climbed + HINT)}
      </Text>
      <ProgressModes colour={colour} />
    </View>
  );
}

const Dot = ({ label, colour }: { label: string; colour: string }) => (
  <View style={styles.legend}>
    <View style={[styles.dot, { backgroundColor: colour }]} />
    <Text style={styles.hint}>{label}</Text>
  </View>
);

export const SummitLegend = () => (
  <View style={styles.legends}>
    <Dot label="Summited" colour="#10b981" />
    <Dot label="Not yet" colour={colours.muted} />
  </View>
);

const styles = StyleSheet.create({
  card: { gap: 10, padding: 14, borderRadius: 16, borderWidth: 1, backgroundColor: 'rgba(255,255,255,0.03)' },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  title: { fontSize: 17, fontWeight: '800' },
  exit: {
    minHeight: 44,
    justifyContent: 'center',
    paddingHorizontal: 16,
    borderRadius: 14,
    backgroundColor: 'rgba(255,255,255,0.07)',
  },
  exitText: { color: colours.text, fontSize: 14, fontWeight: '700' },
  hint: { color: colours.muted, fontSize: 13, lineHeight: 19 },
  legends: { flexDirection: 'row', gap: 18 },
  legend: { flexDirection: 'row', alignItems: 'center', gap: 7 },
  dot: { width: 10, height: 10, borderRadius: 5 },
});
