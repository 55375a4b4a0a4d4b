import Check from 'lucide-react-native/icons/check';
import Mountain from 'lucide-react-native/icons/mountain';
import Settings from 'lucide-react-native/icons/settings';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { Chip, ChipRow } from '@/components/ui/Chip';
import { Text } from '@/components/ui/Text';
import { MAX_FOREGROUND_IMPORT } from '@/lib/imports/importRun';
import { PERIODS, type StravaActivity, type StravaFilter, sportLabel } from '@/lib/imports/strava';
import { colours } from '@/lib/ui/theme';
import { StravaSwitches } from './StravaSwitches';

interface Props {
  items: readonly StravaActivity[];
  shown: readonly StravaActivity[];
  filter: StravaFilter;
  onFilter: (filter: StravaFilter) => void;
  selected: ReadonlySet<string>;
  onSelect: (ids: string[]) => void;
  onSelectAll: () => void;
  isSelectingAll: boolean;
  progress: { done: number; total: number } | null;
  isImporting: boolean;
  onImport: () => void;
}

/** The filters, selection buttons and import button above the list of activities. */
export function StravaControls(props: Props) {
  const { items, shown, filter, onFilter, selected, onSelect, progress } = props;
  const [showsSwitches, setShowsSwitches] = useState(false);
  const sports = [...new Set(items.map(sportLabel))].filter(Boolean);
  const inParks = shown.filter(({ isInPark }) => isInPark).map(({ id }) => id);
  const areParksChosen = inParks.length > 0 && inParks.every((id) => selected.has(id));
  const count = selected.size;
  const label = progress
    ? `Importing ${progress.done} of ${progress.total}…`
    : props.isImporting
      ? 'Starting import…'
      : `Import ${count}`;
  return (
    <View style={styles.controls}>
      <ChipRow label="Period">
        {PERIODS.map(({ key, label: period }) => (
          <Chip
            key={key}
            label={period}
            colour={colours.strava}
            isOn={key === filter.period}
            onPress={() => onFilter({ ...filter, period: key })}
          />
        ))}
      </ChipRow>
      {sports.length > 1 && (
        <ChipRow label="Activity type">
          {['', ...sports].map((sport) => (
            <Chip
              key={sport}
              label={sport || 'All types'}
              spoken={sport || 'All activity types'}
              isOn={sport === filter.sport}
              onPress={() => onFilter({ ...filter, sport })}
            />
          ))}
        </ChipRow>
      )}
      <ChipRow label="Choose">
        <Chip
          role="checkbox"
          Icon={Check}
          label="Hide imported"
          isOn={filter.hidesImported}
          onPress={() => onFilter({ ...filter, hidesImported: !filter.hidesImported })}
        />
        <Chip
          role="checkbox"
          label={props.isSelectingAll ? 'Loading…' : count > 0 ? 'Deselect all' : 'Select all new'}
          isOn={count > 0}
          disabled={props.isSelectingAll}
          onPress={() => (count > 0 ? onSelect([]) : props.onSelectAll())}
        />
        <Chip
          role="checkbox"
          Icon={Mountain}
          label={inParks.length > 0 ? `National parks (${inParks.length})` : 'National parks'}
          isOn={areParksChosen}
          disabled={inParks.length === 0}
          onPress={() => onSelect(areParksChosen ? [] : inParks)}
        />
        <Chip
          role="checkbox"
          Icon={Settings}
          label="Settings"
          spoken="Strava import settings"
          isOn={showsSwitches}
          onPress={() => setShowsSwitches(!showsSwitches)}
        />
      </ChipRow>
      {showsSwitches && <StravaSwitches />}
      {count > 0 && (
        <View style={styles.import}>
          <Text look="note">
            {count > MAX_FOREGROUND_IMPORT
              ? `Large batch — ${count} activities will process in the background.`
              : 'Reviewed one by one — add photos, notes & more before saving'}
          </Text>
          <Button colour={colours.strava} label={label} isBusy={props.isImporting} onPress={props.onImport} />
        </View>
      )}
      {items.length > 0 && (
        <Text look="note">
          {shown.filter(({ alreadyImported }) => !alreadyImported).length} new · {items.length} loaded
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  controls: { gap: 8, paddingBottom: 4 },
  import: { gap: 10, paddingVertical: 6 },
});
