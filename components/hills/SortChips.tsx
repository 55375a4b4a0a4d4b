import ArrowDown from 'lucide-react-native/icons/arrow-down';
import ArrowUp from 'lucide-react-native/icons/arrow-up';
import { Chip } from '@/components/ui/Chip';

interface Props<Sort extends string> {
  sorts: readonly (readonly [sort: Sort, label: string])[];
  sort: Sort;
  isDescending: boolean;
  onSort: (sort: Sort, isDescending: boolean) => void;
  /** "#rrggbb". */
  colour?: string;
}

/**
 * Sort options of a hill list. Names start ascending, everything else descending. Pressing the active option again
 * reverses the order.
 */
export function SortChips<Sort extends string>({
  sorts,
  isDescending,
  onSort,
  colour,
  ...props
}: Props<Sort>) {
  return sorts.map(([sort, label]) => {
    const isOn = sort === props.sort;
    return (
      <Chip
        key={sort}
        label={label}
        spoken={isOn ? `${label}, ${isDescending ? 'falling' : 'rising'}` : label}
        colour={colour}
        Icon={isOn ? (isDescending ? ArrowDown : ArrowUp) : undefined}
        isOn={isOn}
        onPress={() => onSort(sort, isOn ? !isDescending : sort !== 'name')}
      />
    );
  });
}
