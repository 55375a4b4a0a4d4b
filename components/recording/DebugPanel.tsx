import { Pressable, ScrollView, StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';

interface Props {
  log: string;
  onCopy: () => void;
}

export function DebugPanel({ log, onCopy }: Props) {
  return (
    <View style={styles.panel}>
      <View style={styles.head}>
        <Text style={styles.title}>Recording debug log</Text>
        <Pressable accessibilityRole="button" onPress={onCopy} style={styles.copy}>
          <Text style={styles.copyText}>Copy</Text>
        </Pressable>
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
    backgroundColor: '#1a1a1a',
  },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 10 },
  title: { flexShrink: 1, color: '#f1f5f9', fontSize: 15, fontWeight: '700' },
  copy: { minWidth: 56, minHeight: 48, alignItems: 'flex-end', justifyContent: 'center' },
  copyText: { color: '#a7c39c', fontSize: 15, fontWeight: '700' },
  scroll: { maxHeight: 190 },
  log: { color: '#cbd5e1', fontSize: 12, lineHeight: 17 },
});
