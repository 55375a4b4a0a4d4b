import { StyleSheet, View } from 'react-native';
import { Card } from '@/components/ui/Card';
import { Text } from '@/components/ui/Text';
import { formatCount, formatDistance, formatDuration, roundHalfUp } from '@/lib/ui/format';
import { CHARCOAL_BORDER, colours } from '@/lib/ui/theme';
import type { PageProps } from '../useActivityPage';

type Row = [label: string, value: string | false | null];

export function StatsSection({ activity, facts }: PageProps) {
  const { completed, distance, ascent, descent, duration, pace, isOwner, visibilitySettings } = activity;
  if (!completed || facts.isJournal) return null;
  const peaks = facts.locatedPeaks.length;
  const hasHeights = isOwner || visibilitySettings.ascent !== false;
  return (
    <Rows
      title="Stats"
      rows={[
        ['Distance', distance > 0 && formatDistance(distance, { m: null })],
        ['Ascent', hasHeights && `${roundHalfUp(ascent)} m`],
        ['Descent', hasHeights && `${roundHalfUp(descent)} m`],
        ['Time', duration > 0 && formatDuration(duration)],
        ['Avg pace', pace],
        ['Peaks', peaks > 0 && String(peaks)],
      ]}
    />
  );
}

export function AdvancedSection({ parts }: PageProps) {
  const { movingTimeSec = 0, vam = 0, estimatedCalories = 0, maxSpeedKmh = 0 } = parts.gpx ?? {};
  return (
    <Rows
      title="Advanced"
      rows={[
        ['Moving time', movingTimeSec > 0 && formatDuration(movingTimeSec)],
        ['VAM', vam > 0 && `${vam} m/h`],
        ['Est. calories', estimatedCalories > 0 && `~${formatCount(estimatedCalories)} kcal`],
        ['Max speed', maxSpeedKmh > 0 && `${maxSpeedKmh} km/h`],
      ]}
    />
  );
}

function Rows({ title, rows }: { title: string; rows: Row[] }) {
  const shown = rows.filter(([, value]) => value);
  if (shown.length === 0) return null;
  return (
    <Card title={title}>
      <View>
        {shown.map(([label, value], at) => (
          <View key={label} accessible style={[styles.row, at > 0 && styles.line]}>
            <Text style={styles.label}>{label}</Text>
            <Text style={styles.value}>{value}</Text>
          </View>
        ))}
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'space-between', gap: 12, paddingVertical: 10 },
  line: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: CHARCOAL_BORDER },
  label: { color: colours.muted, fontSize: 15 },
  value: { color: colours.text, fontSize: 15, fontWeight: '600', fontVariant: ['tabular-nums'] },
});
