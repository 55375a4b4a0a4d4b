import Check from 'lucide-react-native/icons/check';
import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { Chip, ChipRow } from '@/components/ui/Chip';
import { SearchField } from '@/components/ui/SearchField';
import type { ClassificationHillQuery } from '@/lib/hills/hillList';
import { SortChips } from './SortChips';

const SEARCH_DEBOUNCE_MS = 350;
const SORTS = [
  ['name', 'Name'],
  ['height', 'Height'],
] as const;
const SUMMITED = '#10b981';
const NOT_YET = '#f97316';

interface Props {
  query: ClassificationHillQuery;
  onChange: (query: ClassificationHillQuery) => void;
}

/** The search, sort and filter controls of a hill list. The search text is debounced. */
export function HillListControls({ query, onChange }: Props) {
  const [text, setText] = useState(query.search);
  const search = text.trim();
  useEffect(() => {
    if (search === query.search) return;
    const timer = setTimeout(() => onChange({ ...query, search }), SEARCH_DEBOUNCE_MS);
    return () => clearTimeout(timer);
  }, [search, query, onChange]);

  const handleStatusFilter = (status: ClassificationHillQuery['status']) =>
    onChange({ ...query, status: query.status === status ? '' : status });
  return (
    <View style={{ gap: 10 }}>
      <SearchField
        label="Search hills"
        placeholder="Search hills…"
        clearLabel="Clear hill search"
        maxLength={200}
        text={text}
        onChangeText={(next) => {
          setText(next);
          if (next === '') onChange({ ...query, search: '' });
        }}
        onSubmitEditing={() => onChange({ ...query, search })}
      />
      <ChipRow label="Sort and filter">
        <SortChips
          sorts={SORTS}
          sort={query.sort}
          isDescending={query.order === 'desc'}
          onSort={(sort, isDescending) => onChange({ ...query, sort, order: isDescending ? 'desc' : 'asc' })}
        />
        <Chip
          role="checkbox"
          Icon={Check}
          label="Summited"
          colour={SUMMITED}
          isOn={query.status === 'bagged'}
          onPress={() => handleStatusFilter('bagged')}
        />
        <Chip
          role="checkbox"
          label="Not Yet"
          colour={NOT_YET}
          isOn={query.status === 'unbagged'}
          onPress={() => handleStatusFilter('unbagged')}
        />
      </ChipRow>
    </View>
  );
}
