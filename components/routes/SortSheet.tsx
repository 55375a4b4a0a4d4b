import { ChoiceSheet } from '@/components/ui/Choices';
import { PLANNED_ROUTE_SORT_OPTIONS, type PlannedRouteSort } from '@/lib/routes/plannedTrails';

interface Props {
  visible: boolean;
  sort: PlannedRouteSort;
  onChange: (sort: PlannedRouteSort) => void;
  onClose: () => void;
}

export const SortSheet = ({ sort, onChange, ...sheet }: Props) => (
  <ChoiceSheet
    {...sheet}
    title="Sort By"
    options={PLANNED_ROUTE_SORT_OPTIONS}
    chosen={sort}
    onChoose={onChange}
  />
);
