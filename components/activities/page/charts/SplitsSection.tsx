import Heart from 'lucide-react-native/icons/heart';
import TrendingUp from 'lucide-react-native/icons/trending-up';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Card } from '@/components/ui/Card';
import { Text } from '@/components/ui/Text';
import type { ActivitySplit } from '@/lib/activities/gpxStats';
import { withOpacity } from '@/lib/ui/colour';
import { ASCENT_COLOUR, DESCENT_COLOUR, getHeartRateColour, getSplitPaceColours } from '@/lib/ui/dataColours';
import { formatMinutes, roundHalfUp } from '@/lib/ui/format';
import { CHARCOAL_BORDER, colours } from '@/lib/ui/theme';
import { LARGE_FONT_SCALE } from '../largeText';
import type { PageProps } from '../useActivityPage';
import { HeartRateFigures } from './HeartRateFigures';

const WIDTHS = { km: 22, elapsed: 58, climb: 46, heart: 34 };
const LARGE_WIDTHS = { km: 30, elapsed: 76, climb: 68, heart: 46 };
/** A kilometre that climbs or falls by no more than this counts as level. */
const LEVEL_M = 3;

export function SplitsSection({ parts }: PageProps) {
  const widths = useWindowDimensions().fontScale >= LARGE_FONT_SCALE ? LARGE_WIDTHS : WIDTHS;
  const { splits = [], heartRate } = parts.gpx ?? {};
  if (splits.length === 0) return null;
  const paces = splits.map(({ paceSeconds }) => paceSeconds);
  const fastest = paces.reduce((least, pace) => Math.min(least, pace));
  const spread = paces.reduce((max, pace) => Math.max(max, pace)) - fastest || 1;
  const hasClimb = splits.some(({ elevGain, elevLoss }) => elevGain + elevLoss > 0);
  const hasHeart = splits.some(({ avgHr }) => avgHr > 0);
  return (
    <Card title="Splits">
      <View>
        <View style={[styles.row, styles.head]}>
          <Text aria-label="Kilometre" style={[styles.label, { width: widths.km }]}>
            #
          </Text>
          <Text style={[styles.label, styles.pace]}>Pace</Text>
          <Text numberOfLines={1} style={[styles.label, styles.end, { width: widths.elapsed }]}>
            Elapsed
          </Text>
          {hasClimb && (
            <View role="img" aria-label="Climb" style={[styles.icon, { width: widths.climb }]}>
              <TrendingUp size={14} color={ASCENT_COLOUR} />
            </View>
          )}
          {hasHeart && (
            <View role="img" aria-label="Heart rate" style={[styles.icon, { width: widths.heart }]}>
              <Heart size={13} color={colours.muted} />
            </View>
          )}
        </View>
        {splits.map((split, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a short last split may have the same number as the one before.
          <View key={at} style={styles.row}>
            <Text style={[styles.value, { width: widths.km }]}>{split.km}</Text>
            <PaceBar seconds={split.paceSeconds} relativePace={(split.paceSeconds - fastest) / spread} />
            <Text numberOfLines={1} style={[styles.value, styles.end, { width: widths.elapsed }]}>
              {split.elapsed}
            </Text>
            {hasClimb && <Climb split={split} width={widths.climb} />}
            {hasHeart && (
              <Text
                style={[
                  styles.value,
                  styles.end,
                  { width: widths.heart },
                  split.avgHr > 0 && { color: getHeartRateColour(split.avgHr), fontWeight: '600' },
                ]}
              >
                {split.avgHr > 0 ? roundHalfUp(split.avgHr) : '—'}
              </Text>
            )}
          </View>
        ))}
      </View>
      {hasHeart && heartRate && <HeartRateFigures heartRate={heartRate} labelSuffix=" HR" />}
    </Card>
  );
}

function PaceBar({ seconds, relativePace }: { seconds: number; relativePace: number }) {
  const { background, foreground, opacity } = getSplitPaceColours(relativePace);
  return (
    <View style={[styles.pace, styles.track]}>
      <View
        style={[
          styles.bar,
          {
            width: `${Math.max(10, 100 - 70 * relativePace)}%`,
            backgroundColor: withOpacity(background, opacity),
          },
        ]}
      />
      <Text style={[styles.paceText, { color: foreground }]}>{formatMinutes(seconds)}</Text>
    </View>
  );
}

function Climb({ split: { elevGain, elevLoss }, width }: { split: ActivitySplit; width: number }) {
  const net = elevGain - elevLoss;
  const [text, color] =
    net > LEVEL_M
      ? [`+${roundHalfUp(elevGain)}m`, ASCENT_COLOUR]
      : net < -LEVEL_M
        ? [`-${roundHalfUp(elevLoss)}m`, DESCENT_COLOUR]
        : ['—', colours.muted];
  return <Text style={[styles.value, styles.end, { width, color }]}>{text}</Text>;
}

const styles = StyleSheet.create({
  row: { minHeight: 30, flexDirection: 'row', alignItems: 'center', gap: 6 },
  head: { borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: CHARCOAL_BORDER },
  label: { color: colours.muted, fontSize: 12, fontWeight: '600' },
  value: { color: colours.soft, fontSize: 13, fontVariant: ['tabular-nums'] },
  end: { textAlign: 'right' },
  icon: { alignItems: 'flex-end' },
  pace: { flex: 1 },
  track: {
    minHeight: 22,
    justifyContent: 'center',
    overflow: 'hidden',
    borderRadius: 6,
    backgroundColor: 'rgba(255,255,255,0.05)',
  },
  bar: { position: 'absolute', left: 0, top: 0, bottom: 0, borderRadius: 6 },
  paceText: { paddingLeft: 7, fontSize: 13, fontWeight: '600', fontVariant: ['tabular-nums'] },
});
