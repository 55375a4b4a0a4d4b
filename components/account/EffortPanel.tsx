import CircleCheck from 'lucide-react-native/icons/circle-check';
import Flame from 'lucide-react-native/icons/flame';
import Heart from 'lucide-react-native/icons/heart';
import Ruler from 'lucide-react-native/icons/ruler';
import Timer from 'lucide-react-native/icons/timer';
import { StyleSheet, View } from 'react-native';
import { Card } from '@/components/ui/Card';
import { Text } from '@/components/ui/Text';
import { effortOf } from '@/lib/account/statistics';
import { formatCount } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';

interface Props {
  distanceKm: number;
  ascentM: number;
  durationSecs: number;
  pace: string;
}

/** A rough estimate of the effort behind all activities. */
export function EffortPanel({ distanceKm, ascentM, durationSecs, pace }: Props) {
  const { kcal, flights } = effortOf(distanceKm, ascentM);
  const figures = [
    {
      label: 'Calories',
      value: formatCount(kcal),
      text: 'kcal estimated burn',
      Icon: Flame,
      colour: '#f97316',
    },
    {
      label: 'Stair Equiv',
      value: formatCount(flights),
      text: 'flights of stairs',
      Icon: CircleCheck,
      colour: '#a855f7',
    },
    {
      label: 'Aerobic Base',
      value: formatCount(Math.floor(durationSecs / 3600)),
      text: 'active moving hours',
      Icon: Timer,
      colour: colours.sky,
    },
    { label: 'Avg Pace', value: pace, text: 'overall average pace', Icon: Ruler, colour: '#10b981' },
  ];
  return (
    <Card title="Health & Effort" icon={<Heart size={18} color="#ef4444" />}>
      <View style={styles.figures}>
        {figures.map(({ label, value, text, Icon, colour }) => (
          <View key={label} accessible style={styles.figure}>
            <View style={styles.top}>
              <Icon size={14} color={colour} />
              <Text style={[styles.label, { color: colour }]}>{label}</Text>
            </View>
            <Text numberOfLines={1} adjustsFontSizeToFit style={styles.value}>
              {value}
            </Text>
            <Text look="tiny">{text}</Text>
          </View>
        ))}
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  figures: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 18 },
  figure: { flexBasis: '50%', gap: 2, paddingRight: 8 },
  top: { flexDirection: 'row', alignItems: 'center', gap: 5 },
  label: { fontSize: 12, fontWeight: '700', textTransform: 'uppercase' },
  value: { color: colours.text, fontSize: 24, fontWeight: '800', fontVariant: ['tabular-nums'] },
});
