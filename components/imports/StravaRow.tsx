import Check from 'lucide-react-native/icons/check';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { StyleSheet, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { IconButton } from '@/components/ui/IconButton';
import { Press } from '@/components/ui/Press';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';
import type { ImportRunState } from '@/lib/imports/importRun';
import { coordsToSvgPath, decodePolyline } from '@/lib/imports/parks';
import { type StravaActivity, sportLabel } from '@/lib/imports/strava';
import {
  formatDate,
  formatDistance,
  formatDuration,
  formatMinutes,
  joinFacts,
  roundHalfUp,
} from '@/lib/ui/format';
import { CHARCOAL_BORDER, CHARCOAL_CARD, colours } from '@/lib/ui/theme';

interface Props {
  activity: StravaActivity;
  state: ImportRunState['states'][string];
  isSelected: boolean;
  isOpen: boolean;
  onToggle: () => void;
  onOpen: () => void;
}

const STATES = {
  done: ['Done', colours.good],
  error: ['Error', colours.error],
  duplicate: ['Already added', colours.warning],
} as const;

export function StravaRow({ activity, state, isSelected, isOpen, onToggle, onOpen }: Props) {
  const { name, distance, total_elevation_gain: ascent, alreadyImported } = activity;
  const sport = sportLabel(activity) || 'Activity';
  const figures = [
    formatDate(activity.start_date),
    distance > 0 && formatDistance(distance),
    ascent > 0 && `+${roundHalfUp(ascent)}m`,
    formatDuration(activity.moving_time),
  ].filter(Boolean);
  // Importing an activity again replaces the existing one. The colour warns of that.
  const colour = alreadyImported ? colours.warning : colours.strava;
  const Chevron = isOpen ? ChevronUp : ChevronDown;
  const [word, wordColour] =
    state && state !== 'importing'
      ? STATES[state]
      : alreadyImported && !isSelected
        ? ['Imported', colours.good]
        : [];
  return (
    <View style={[styles.row, isSelected && { borderColor: colour }]}>
      <View style={styles.line}>
        <Press
          role="checkbox"
          aria-label={`${name}, ${sport}, ${figures.join(', ')}${alreadyImported ? ', already imported' : ''}`}
          aria-checked={isSelected}
          disabled={state === 'importing'}
          onPress={onToggle}
          style={styles.choice}
        >
          <View style={[styles.box, isSelected && { borderColor: colour, backgroundColor: colour }]}>
            {isSelected && <Check size={16} strokeWidth={3.5} color={colours.white} />}
          </View>
          <View style={styles.texts}>
            <Text numberOfLines={1} look="name">
              {name}
            </Text>
            <Text look="quiet">{joinFacts(figures)}</Text>
            <Text style={styles.sport}>{sport}</Text>
          </View>
          {state === 'importing' && <Spinner isIcon colour={colours.strava} />}
          {word && <Text style={[styles.state, { color: wordColour }]}>{word}</Text>}
        </Press>
        <IconButton
          Icon={Chevron}
          label={`${isOpen ? 'Hide' : 'Show'} details for ${name}`}
          onPress={onOpen}
        />
      </View>
      {isSelected && alreadyImported && (
        <Text style={styles.warning}>Will replace existing activity — moved to bin for 7 days</Text>
      )}
      {isOpen && <Details activity={activity} />}
    </View>
  );
}

function Details({ activity }: { activity: StravaActivity }) {
  const { distance, total_elevation_gain: ascent, moving_time, average_speed, importedRoute } = activity;
  const path = coordsToSvgPath(decodePolyline(activity.map?.summary_polyline ?? ''));
  const figures = [
    distance > 0 && ['Distance', formatDistance(distance)],
    ascent > 0 && ['Ascent', `${roundHalfUp(ascent)}m`],
    moving_time > 0 && ['Duration', formatDuration(moving_time)],
    average_speed > 0 && ['Pace', `${formatMinutes(1000 / average_speed)}/km`],
  ].filter((figure) => figure !== false);
  return (
    <View style={styles.details}>
      {path !== '' && (
        <Svg width={100} height={62} viewBox="0 0 100 62">
          <Path
            d={path}
            fill="none"
            stroke={colours.leaf}
            strokeWidth={2.5}
            strokeLinecap="round"
            strokeLinejoin="round"
          />
        </Svg>
      )}
      <View style={styles.figures}>
        {figures.map(([label, value]) => (
          <View key={label} accessible style={styles.figure}>
            <Text look="quiet">{value}</Text>
            <Text style={styles.label}>{label}</Text>
          </View>
        ))}
        {importedRoute && <Text look="quiet">In library as: {importedRoute.name}</Text>}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { borderRadius: 16, borderWidth: 1, borderColor: CHARCOAL_BORDER, backgroundColor: CHARCOAL_CARD },
  line: { flexDirection: 'row', alignItems: 'center' },
  choice: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingLeft: 14,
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
  sport: { color: colours.soft, fontSize: 13, fontWeight: '600' },
  state: { fontSize: 14, fontWeight: '700' },
  warning: { paddingHorizontal: 14, paddingBottom: 12, color: colours.warning, fontSize: 14 },
  figures: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', columnGap: 14, rowGap: 8 },
  figure: { minWidth: 64 },
  label: { color: colours.muted, fontSize: 11, fontWeight: '700', textTransform: 'uppercase' },
  details: { flexDirection: 'row', alignItems: 'center', gap: 14, paddingHorizontal: 14, paddingBottom: 14 },
});
