import Star from 'lucide-react-native/icons/star';
import Trophy from 'lucide-react-native/icons/trophy';
import { StyleSheet, View } from 'react-native';
import { Card } from '@/components/ui/Card';
import { LabelledValue } from '@/components/ui/LabelledValue';
import { ProgressBar } from '@/components/ui/ProgressBar';
import { Text } from '@/components/ui/Text';
import {
  type Challenge,
  type ChallengeKind,
  type ChallengeTotals,
  comparisonText,
} from '@/lib/account/challenges';
import { formatCount, nounFor } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';

interface Props {
  totals: ChallengeTotals;
  challenges: Record<ChallengeKind, Challenge>;
  /** Only for another walker's challenges. */
  walkerName?: string;
}

/** The progress on all four ladders together. */
export function ChallengesSummary({ totals, challenges, walkerName }: Props) {
  const all = Object.values(challenges);
  const passed = all.reduce((sum, challenge) => sum + challenge.passed, 0);
  const count = all.reduce((sum, { badges }) => sum + badges.length, 0);
  const equivalent = comparisonText(challenges, walkerName);
  return (
    <Card
      title="Overall Progress"
      icon={<Trophy size={18} color={colours.warning} />}
      figure={`${passed}/${count}`}
    >
      <ProgressBar share={passed / count} colour={colours.warning} />
      <View style={styles.totals}>
        <LabelledValue label="Distance" value={`${totals.distKm.toFixed(0)} km`} colour={colours.sky} />
        <LabelledValue label="Ascent" value={`${formatCount(totals.elevM)} m`} colour={colours.lime} />
        <LabelledValue
          label={nounFor(totals.activityCount, 'Activity', 'Activities')}
          value={formatCount(totals.activityCount)}
          colour={colours.leaf}
        />
        <LabelledValue
          label={nounFor(totals.summitCount, 'Summit')}
          value={formatCount(totals.summitCount)}
          colour={colours.warning}
        />
      </View>
      {equivalent && (
        <View style={styles.equivalent}>
          <Star size={15} color={colours.warning} fill={colours.warning} />
          <Text style={styles.text}>{equivalent}</Text>
        </View>
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  totals: { flexDirection: 'row' },
  equivalent: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  text: { flex: 1, color: colours.soft, fontSize: 14, fontStyle: 'italic' },
});
