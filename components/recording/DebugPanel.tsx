import { ScrollView, StyleSheet, View } from 'react-native';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';

interface Props {
  log: string;
  onCopy: () => void;
}

export function DebugPanel({ log, onCopy }: Props) {
  return (
    <View style={styles.panel}>
      <View style={styles.head}>
        <Text style={styles.title}>Recording debug log</Text>
        <Press onPress={onCopy} style={styles.copy}>
          <Text style={styles.copyText}>Copy</Text>
        </Press>
      </View>
      <ScrollView style={styles.scroll}>
        <Text style={styles.log}>{log || 'No debug events yet.'}</Text>
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  panel: {
    marginHorizontal: 12,
    marginTop: 8,
    paddingHorizontal: 14,
    paddingBottom: 12,
    borderRadius: 16,
    backgroundColor: CHARCOAL_CARD,
  },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 10 },
  title: { flexShrink: 1, color: colours.text, fontSize: 15, fontWeight: '700' },
  copy: { minWidth: 56, minHeight: 48, alignItems: 'flex-end', justifyContent: 'center' },
  copyText: { color: colours.leaf, fontSize: 15, fontWeight: '700' },
  scroll: { maxHeight: 190 },
  log: { color: colours.soft, fontSize: 12, lineHeight: 17 },
});
