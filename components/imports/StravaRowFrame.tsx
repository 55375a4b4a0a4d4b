import Check from 'lucide-react-native/icons/check';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { type StravaActivity, sportLabel } from '@/lib/imports/strava';
import { withOpacity } from '@/lib/ui/colour';
import { formatDate, formatDistance, formatDuration, joinFacts, roundHalfUp } from '@/lib/ui/format';
import { CHARCOAL_BORDER, CHARCOAL_CARD, colours } from '@/lib/ui/theme';

interface Props {
  activity: StravaActivity;
  /** Before the ascent, such as "+". */
  ascentSign: string;
  isSelected: boolean;
  /** By default, the box is ticked if the activity is selected. */
  isTicked?: boolean;
  /** The colour of the ticked box. */
  colour: string;
  disabled?: boolean;
  onToggle: () => void;
  /** Before the name. */
  icon?: ReactNode;
  /** Below the figures. */
  note?: ReactNode;
  /** At the right end of the part that can be pressed. */
  state?: ReactNode;
  /** A button at the right end. */
  action?: ReactNode;
  /** Below the line. */
  children?: ReactNode;
}

/** A Strava activity in a list, with a box to select it. */
export function StravaRowFrame(props: Props) {
  const { activity, ascentSign, isSelected, isTicked = isSelected, colour, disabled, onToggle } = props;
  const { name, distance, total_elevation_gain: ascent, alreadyImported } = activity;
  const figures = [
    formatDate(activity.start_date),
    distance > 0 && formatDistance(distance),
    ascent > 0 && `${ascentSign}${roundHalfUp(ascent)}m`,
    formatDuration(activity.moving_time),
  ].filter(Boolean);
  const spoken = [
    name,
    sportLabel(activity) || 'activity',
    ...figures,
    alreadyImported && 'already imported',
  ];
  return (
    <View style={[styles.row, isSelected ? { borderColor: colour } : alreadyImported && styles.imported]}>
      <View style={styles.line}>
        <Press
          role="checkbox"
          aria-label={spoken.filter(Boolean).join(', ')}
          aria-checked={isTicked}
          disabled={disabled}
          onPress={onToggle}
          style={styles.choice}
        >
          <View style={[styles.box, isTicked && { borderColor: colour, backgroundColor: colour }]}>
            {isTicked && <Check size={16} strokeWidth={3.5} color={colours.white} />}
          </View>
          {props.icon}
          <View style={styles.texts}>
            <Text numberOfLines={1} look="name">
              {name}
            </Text>
            <Text look="quiet">{joinFacts(figures)}</Text>
            {props.note}
          </View>
          {props.state}
        </Press>
        {props.action}
      </View>
      {props.children}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { borderRadius: 16, borderWidth: 1, borderColor: CHARCOAL_BORDER, backgroundColor: CHARCOAL_CARD },
  imported: { backgroundColor: withOpacity(colours.good, 0.08) },
  // With a large font, the action wraps to the next line.
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'flex-end' },
  choice: {
    flexGrow: 1,
    flexBasis: 200,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingLeft: 14,
    paddingRight: 8,
    paddingVertical: 12,
  },
  box: {
    width: 26,
    height: 26,
    borderRadius: 8,
    borderWidth: 2,
    borderColor: colours.faint,
    alignItems: 'center',
    justifyContent: 'center',
  },
  texts: { flex: 1, gap: 2 },
});
