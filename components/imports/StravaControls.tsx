import Check from 'lucide-react-native/icons/check';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import Mountain from 'lucide-react-native/icons/mountain';
import Settings from 'lucide-react-native/icons/settings';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { Chip, ChipRow } from '@/components/ui/Chip';
import { IconButton } from '@/components/ui/IconButton';
import { Text } from '@/components/ui/Text';
import { MAX_FOREGROUND_IMPORT } from '@/lib/imports/importRun';
import { PERIODS, type StravaActivity, type StravaFilter, sportLabel } from '@/lib/imports/strava';
import { useStravaSwitches } from '@/lib/imports/useStravaSwitches';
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

type Menu = 'sport' | 'period' | 'settings';

/** The filters, selection buttons and import button above the list of activities. */
export function StravaControls(props: Props) {
  const { items, shown, filter, onFilter, selected, onSelect, progress } = props;
  const [menu, setMenu] = useState<Menu | null>(null);
  const switches = useStravaSwitches({
    title: 'Could not save Strava settings',
    message: 'Please try again.',
  });
  const sports = [...new Set(items.map(sportLabel))].filter(Boolean);
  const inParks = shown.filter(({ isInPark }) => isInPark).map(({ id }) => id);
  const areParksChosen = inParks.length > 0 && inParks.every((id) => selected.has(id));
  const count = selected.size;
  const label = progress
    ? `Importing ${progress.done} of ${progress.total}…`
    : props.isImporting
      ? 'Starting import…'
      : `Import ${count}`;
  const opening = (which: Menu) => ({
    isExpanded: menu === which,
    onPress: () => setMenu(menu === which ? null : which),
  });
  function choose(part: Partial<StravaFilter>) {
    onFilter({ ...filter, ...part });
    setMenu(null);
  }
  return (
    <View style={styles.controls}>
      <View style={styles.menus}>
        <MenuButton
          label={filter.sport || 'All types'}
          spoken="Activity type filter"
          isFiltering={filter.sport !== ''}
          {...opening('sport')}
        />
        <MenuButton
          label={PERIODS.find(({ key }) => key === filter.period)!.label}
          spoken="Date filter"
          isFiltering={filter.period !== '90d'}
          {...opening('period')}
        />
        <IconButton Icon={Settings} label="Strava import settings" {...opening('settings')} />
      </View>
      {menu === 'sport' && (
        <ChipRow label="Activity type" wraps>
          {['', ...sports].map((sport) => (
            <Chip
              key={sport}
              label={sport || 'All types'}
              spoken={sport || 'All activity types'}
              isOn={sport === filter.sport}
              onPress={() => choose({ sport })}
            />
          ))}
        </ChipRow>
      )}
      {menu === 'period' && (
        <ChipRow label="Period" wraps>
          {PERIODS.map(({ key, label: period }) => (
            <Chip
              key={key}
              label={period}
              isOn={key === filter.period}
              onPress={() => choose({ period: key })}
            />
          ))}
        </ChipRow>
      )}
      {menu === 'settings' && <StravaSwitches {...switches} />}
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
      </ChipRow>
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

interface MenuButtonProps {
  label: string;
  spoken: string;
  isFiltering: boolean;
  isExpanded: boolean;
  onPress: () => void;
}

const MenuButton = ({ label, spoken, isFiltering, ...button }: MenuButtonProps) => (
  <Button
    {...button}
    kind="outline"
    size="small"
    colour={isFiltering ? colours.strava : undefined}
    label={label}
    spoken={`${spoken}, ${label}`}
    end={<ChevronDown size={16} color={colours.muted} />}
    style={styles.menu}
  />
);

const styles = StyleSheet.create({
  controls: { gap: 8, paddingBottom: 4 },
  menus: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  menu: { flex: 1 },
  import: { gap: 10, paddingVertical: 6 },
});
