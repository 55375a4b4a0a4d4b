import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { StyleSheet, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { IconButton } from '@/components/ui/IconButton';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';
import type { ImportState } from '@/lib/imports/importer';
import { coordsToSvgPath, decodePolyline } from '@/lib/imports/parks';
import { type StravaActivity, sportLabel } from '@/lib/imports/strava';
import { formatDistance, formatDuration, formatMinutes, roundHalfUp } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { StravaRowFrame } from './StravaRowFrame';

interface Props {
  activity: StravaActivity;
  state: ImportState | undefined;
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

export function StravaPickerRow({ activity, state, isSelected, isOpen, onToggle, onOpen }: Props) {
  const { name, alreadyImported } = activity;
  const replaces = alreadyImported || state === 'duplicate';
  const [word, wordColour] =
    state && state !== 'importing'
      ? STATES[state]
      : alreadyImported && !isSelected
        ? ['Imported', colours.good]
        : [];
  return (
    <StravaRowFrame
      activity={activity}
      ascentSign="+"
      isSelected={isSelected}
      // Importing an activity again replaces the existing one. The colour warns of that.
      colour={replaces ? colours.warning : colours.strava}
      disabled={state === 'importing'}
      onToggle={onToggle}
      note={<Text style={styles.sport}>{sportLabel(activity) || 'Activity'}</Text>}
      state={
        state === 'importing' ? (
          <Spinner isIcon colour={colours.strava} />
        ) : (
          word && <Text style={[styles.state, { color: wordColour }]}>{word}</Text>
        )
      }
      action={
        <IconButton
          Icon={isOpen ? ChevronUp : ChevronDown}
          label={`${isOpen ? 'Hide' : 'Show'} details for ${name}`}
          onPress={onOpen}
        />
      }
    >
      {isSelected && replaces && (
        <Text style={styles.warning}>Will replace existing activity — moved to bin for 7 days</Text>
      )}
      {isOpen && <Details activity={activity} />}
    </StravaRowFrame>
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
  sport: { color: colours.soft, fontSize: 13, fontWeight: '600' },
  state: { fontSize: 14, fontWeight: '700' },
  warning: { paddingHorizontal: 14, paddingBottom: 12, color: colours.warning, fontSize: 14 },
  figures: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', columnGap: 14, rowGap: 8 },
  figure: { minWidth: 64 },
  label: { color: colours.muted, fontSize: 11, fontWeight: '700', textTransform: 'uppercase' },
  details: { flexDirection: 'row', alignItems: 'center', gap: 14, paddingHorizontal: 14, paddingBottom: 14 },
});
