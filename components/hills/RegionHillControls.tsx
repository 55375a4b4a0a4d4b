import Check from 'lucide-react-native/icons/check';
import { StyleSheet, View } from 'react-native';
import { Chip, ChipRow } from '@/components/ui/Chip';
import { SearchField } from '@/components/ui/SearchField';
import { Text } from '@/components/ui/Text';
import type { HillListFell } from '@/lib/hills/hillRow';
import { ALL_AREAS, areaOptions, type HillFilter, type HillSort } from '@/lib/hills/regionHills';
import { colours } from '@/lib/ui/theme';
import { SortChips } from './SortChips';

export interface HillChoice extends HillFilter {
  sort: HillSort;
  isDescending: boolean;
}

interface Props {
  hills: readonly HillListFell[];
  /** The number of hills that match the filters. */
  found: number;
  /** "fell" or "hill". */
  noun: string;
  colour: string;
  choice: HillChoice;
  onChange: (choice: HillChoice) => void;
}

const SORTS = [
  ['height', 'Height'],
  ['name', 'Name A–Z'],
  ['climbed', 'Climbed'],
] as const;

export function RegionHillControls({ hills, found, noun, colour, choice, onChange }: Props) {
  const { status, area } = choice;
  const areas = areaOptions(hills);
  const showStatus = (next: HillFilter['status']) => onChange({ ...choice, status: next, area: ALL_AREAS });
  return (
    <View style={styles.controls}>
      <SearchField
        label={`Search for a ${noun}`}
        placeholder={`Search for a ${noun}…`}
        clearLabel={`Clear ${noun} search`}
        text={choice.search}
        onChangeText={(search) => onChange({ ...choice, search })}
      />
      <ChipRow label="Sort by">
        <SortChips
          sorts={SORTS}
          sort={choice.sort}
          isDescending={choice.isDescending}
          colour={colour}
          onSort={(sort, isDescending) => onChange({ ...choice, sort, isDescending })}
        />
      </ChipRow>
      <ChipRow label="Summits">
        <Chip label="All" colour={colour} isOn={status === 'all'} onPress={() => showStatus('all')} />
        <Chip
          label="Summited"
          Icon={Check}
          colour={colours.good}
          isOn={status === 'summited'}
          onPress={() => showStatus('summited')}
        />
        <Chip
          label="Not yet"
          colour={colours.blue}
          isOn={status === 'remaining'}
          onPress={() => showStatus('remaining')}
        />
        <Text style={styles.count}>
          {found} {noun}s
        </Text>
      </ChipRow>
      {areas.length > 0 && (
        <ChipRow label="Areas">
          {areas.map((name) => (
            <Chip
              key={name}
              label={name}
              colour={colour}
              isOn={name === area}
              onPress={() => onChange({ ...choice, area: name })}
            />
          ))}
        </ChipRow>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  controls: { gap: 8, paddingHorizontal: 16 },
  count: { paddingLeft: 8, color: colours.muted, fontSize: 14, fontWeight: '600' },
});
