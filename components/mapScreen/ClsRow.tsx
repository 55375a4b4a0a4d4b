import ChevronRight from 'lucide-react-native/icons/chevron-right';
import Eye from 'lucide-react-native/icons/eye';
import EyeOff from 'lucide-react-native/icons/eye-off';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { ClassificationIcon } from '@/components/hills/ClassificationIcon';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import type { HillListRow } from '@/lib/mapScreen/hillListRows';
import { mapHillFilter, toggleHillList } from '@/lib/mapScreen/summitProgress';
import { withOpacity } from '@/lib/ui/colour';
import { colours } from '@/lib/ui/theme';

/** While the map shows the progress with one list, it hides all others, whatever their switches say. */
function useIsDrawn(list: string): { isDrawn: boolean; isLocked: boolean } {
  const { progress, hiddenLists } = useStore(mapHillFilter);
  const isDrawn = progress ? progress.classificationKey === list : !hiddenLists.has(list);
  return { isDrawn, isLocked: progress !== null };
}

export function LayerVisibilityButton({ list: { key, label, colour } }: { list: HillListRow }) {
  const { isDrawn, isLocked } = useIsDrawn(key);
  const Icon = isDrawn ? Eye : EyeOff;
  return (
    <Press
      role="switch"
      aria-checked={isDrawn}
      aria-label={`${isDrawn ? 'Hide' : 'Show'} ${label} on the map`}
      disabled={isLocked}
      onPress={() => toggleHillList(key)}
      style={[styles.eye, isDrawn && { backgroundColor: withOpacity(colour, 0.16) }]}
    >
      <Icon size={19} color={isDrawn ? colour : '#7f8a98'} />
    </Press>
  );
}

interface Props {
  list: HillListRow;
  /** Below the name. */
  detail: string;
  isFirst: boolean;
  onOpen: () => void;
}

export function ClsRow({ list, detail, isFirst, onOpen }: Props) {
  const { key, label, colour } = list;
  const { isDrawn } = useIsDrawn(key);
  return (
    <View style={[styles.row, !isFirst && styles.line]}>
      <Press aria-label={`Open ${label}`} onPress={onOpen} style={styles.open}>
        <View style={[styles.swatch, isDrawn ? { backgroundColor: withOpacity(colour, 0.16) } : styles.dim]}>
          <ClassificationIcon classification={key} size={24} colour={colour} />
        </View>
        <View style={styles.texts}>
          <Text numberOfLines={1} style={[styles.label, !isDrawn && styles.quiet]}>
            {label}
          </Text>
          <Text look="small">{detail}</Text>
        </View>
        <ChevronRight size={18} color={colours.faint} />
      </Press>
      <LayerVisibilityButton list={list} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 4, paddingRight: 6 },
  line: { borderTopWidth: 1, borderTopColor: 'rgba(255,255,255,0.05)' },
  open: {
    flex: 1,
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 6,
    paddingLeft: 10,
  },
  swatch: { width: 38, height: 38, borderRadius: 12, alignItems: 'center', justifyContent: 'center' },
  dim: { opacity: 0.5 },
  texts: { flex: 1 },
  label: { color: colours.text, fontSize: 16, fontWeight: '600' },
  quiet: { color: colours.muted },
  eye: { width: 44, height: 44, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
});
