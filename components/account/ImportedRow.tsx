import ChevronRight from 'lucide-react-native/icons/chevron-right';
import Mountain from 'lucide-react-native/icons/mountain';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import type { ImportedActivityRow } from '@/lib/imports/importBatches';
import { formatDate } from '@/lib/ui/format';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';

const textOf = ({ status, distanceKm, startTime }: ImportedActivityRow) => {
  if (status === 'removed') return 'This activity may have been removed.';
  if (status === 'failed') return 'Check your connection, then retry below.';
  return `${distanceKm.toFixed(1)} km · ${formatDate(startTime) ?? 'Date unavailable'}`;
};

/** An imported activity. One that was removed or didn't load can't be opened. */
export function ImportedRow({ row }: { row: ImportedActivityRow }) {
  const { id, name, status } = row;
  const isThere = status === 'available';
  const content = (
    <>
      <Mountain size={20} color={isThere ? colours.leaf : colours.faint} />
      <View style={styles.texts}>
        <Text numberOfLines={2} look="item" style={!isThere && styles.gone}>
          {name}
        </Text>
        <Text look="small">{textOf(row)}</Text>
      </View>
      {isThere && <ChevronRight size={18} color={colours.faint} />}
    </>
  );
  return isThere ? (
    <Press aria-label={`Open ${name}`} onPress={() => navigation.push(`/activity/${id}`)} style={styles.row}>
      {content}
    </Press>
  ) : (
    <View style={styles.row}>{content}</View>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 12,
    borderRadius: 16,
    backgroundColor: CHARCOAL_CARD,
  },
  texts: { flex: 1, gap: 2 },
  gone: { color: colours.muted },
});
