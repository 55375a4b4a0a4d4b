import ArrowDown from 'lucide-react-native/icons/arrow-down';
import ArrowUp from 'lucide-react-native/icons/arrow-up';
import Check from 'lucide-react-native/icons/check';
import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { Chip, ChipRow } from '@/components/ui/Chip';
import { SearchField } from '@/components/ui/SearchField';
import type { ClassificationHillQuery } from '@/lib/hills/hillList';

const SEARCH_WAIT_MS = 350;
const SUMMITED = '#10b981';
const NOT_YET = '#f97316';

interface Props {
  query: ClassificationHillQuery;
  onChange: (query: ClassificationHillQuery) => void;
}

/** What a hill list is searched, sorted and filtered by. A text counts once nothing more is typed. */
export function HillListControls({ query, onChange }: Props) {
  const [text, setText] = useState(query.search);
  const search = text.trim();
  useEffect(() => {
    if (search === query.search) return;
    const timer = setTimeout(() => onChange({ ...query, search }), SEARCH_WAIT_MS);
    return () => clearTimeout(timer);
  }, [search, query, onChange]);

  const toggleStatus = (status: ClassificationHillQuery['status']) =>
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
        <SortChip sort="name" label="Name" query={query} onChange={onChange} />
        <SortChip sort="height" label="Height" query={query} onChange={onChange} />
        <Chip
          role="checkbox"
          Icon={Check}
          label="Summited"
          colour={SUMMITED}
          isOn={query.status === 'bagged'}
          onPress={() => toggleStatus('bagged')}
        />
        <Chip
          role="checkbox"
          label="Not Yet"
          colour={NOT_YET}
          isOn={query.status === 'unbagged'}
          onPress={() => toggleStatus('unbagged')}
        />
      </ChipRow>
    </View>
  );
}

interface SortChipProps extends Props {
  sort: ClassificationHillQuery['sort'];
  label: string;
}

function SortChip({ sort, label, query, onChange }: SortChipProps) {
  const isOn = query.sort === sort;
  const isRising = query.order === 'asc';
  const turned = isRising ? 'desc' : 'asc';
  const first = sort === 'name' ? 'asc' : 'desc';
  return (
    <Chip
      label={label}
      spoken={isOn ? `${label}, ${isRising ? 'rising' : 'falling'}` : label}
      Icon={isOn ? (isRising ? ArrowUp : ArrowDown) : undefined}
      isOn={isOn}
      onPress={() => onChange({ ...query, sort, order: isOn ? turned : first })}
    />
  );
}
