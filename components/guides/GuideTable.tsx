import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import { CHARCOAL_BORDER, colours } from '@/lib/ui/theme';

/** A table of texts. The first column holds the names of the rows. */
export function GuideTable({ headers = [], rows }: { headers?: string[]; rows: string[][] }) {
  return (
    <View role="table" style={styles.table}>
      {headers.length > 0 && <Row cells={headers} look={styles.header} />}
      {rows.map((cells, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the rows of a table never change their order.
        <Row key={index} cells={cells} isShaded={index % 2 === 0} />
      ))}
    </View>
  );
}

function Row({ cells, look, isShaded }: { cells: string[]; look?: object; isShaded?: boolean }) {
  return (
    <View role="row" style={[styles.row, isShaded && styles.shaded]}>
      {cells.map((cell, index) => (
        <Text
          // biome-ignore lint/suspicious/noArrayIndexKey: the cells of a row never change their order.
          key={index}
          role="cell"
          style={[styles.cell, index === 0 && styles.first, look]}
        >
          {cell}
        </Text>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  table: { overflow: 'hidden', borderRadius: 12, borderWidth: 1, borderColor: CHARCOAL_BORDER },
  row: { flexDirection: 'row', gap: 12, paddingHorizontal: 12, paddingVertical: 10 },
  shaded: { backgroundColor: 'rgba(255,255,255,0.04)' },
  cell: { flex: 3, color: colours.soft, fontSize: 15, lineHeight: 21 },
  first: { flex: 2, color: colours.text, fontWeight: '700' },
  header: { color: colours.muted, fontSize: 13, fontWeight: '600' },
});
