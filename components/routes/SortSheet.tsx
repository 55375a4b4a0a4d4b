import Check from 'lucide-react-native/icons/check';
import { StyleSheet, View } from 'react-native';
import { BottomSheet } from '@/components/ui/BottomSheet';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { PLANNED_ROUTE_SORT_OPTIONS, type PlannedRouteSort } from '@/lib/routes/plannedTrails';
import { withOpacity } from '@/lib/ui/colour';
import { colours } from '@/lib/ui/theme';

interface Props {
  visible: boolean;
  sort: PlannedRouteSort;
  onChange: (sort: PlannedRouteSort) => void;
  onClose: () => void;
}

export function SortSheet({ visible, sort, onChange, onClose }: Props) {
  return (
    <BottomSheet visible={visible} title="Sort By" onClose={onClose}>
      <View role="radiogroup" aria-label="Sort by">
        {PLANNED_ROUTE_SORT_OPTIONS.map(({ key, label, line }) => {
          const isChosen = key === sort;
          return (
            <Press
              key={key}
              role="radio"
              aria-checked={isChosen}
              aria-label={`${label}. ${line}`}
              onPress={() => {
                onChange(key);
                onClose();
              }}
              style={[styles.row, isChosen && styles.chosen]}
            >
              <View style={styles.texts}>
                <Text style={[styles.label, isChosen && styles.chosenLabel]}>{label}</Text>
                <Text look="small">{line}</Text>
              </View>
              {isChosen && <Check size={20} color={colours.leaf} />}
            </Press>
          );
        })}
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: 14,
  },
  chosen: { backgroundColor: withOpacity(colours.action, 0.16) },
  texts: { flex: 1, gap: 2 },
  label: { color: colours.text, fontSize: 16 },
  chosenLabel: { color: colours.leaf, fontWeight: '700' },
});
