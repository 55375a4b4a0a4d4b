import { Pressable, StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import type { RecordingTab } from './viewTypes';

const TABS: RecordingTab[] = ['stats', 'elevation', 'splits', 'map'];

interface Props {
  active: RecordingTab;
  color: string;
  onChoose: (tab: RecordingTab) => void;
}

export function RecordingTabs({ active, color, onChoose }: Props) {
  return (
    <View accessibilityRole="tablist" style={styles.bar}>
      {TABS.map((tab) => (
        <Pressable
          key={tab}
          accessibilityRole="tab"
          aria-selected={tab === active}
          onPress={() => onChoose(tab)}
          style={[styles.tab, tab === active && { backgroundColor: color }]}
        >
          <Text numberOfLines={1} adjustsFontSizeToFit style={[styles.text, tab === active && styles.active]}>
            {tab}
          </Text>
        </Pressable>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    gap: 4,
    marginHorizontal: 12,
    padding: 4,
    borderRadius: 18,
    backgroundColor: '#1f1f1f',
  },
  tab: {
    // By their texts, so that the longest is never cut.
    flexGrow: 1,
    minHeight: 48,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 8,
    borderRadius: 14,
  },
  text: { color: '#cbd5e1', fontSize: 16, fontWeight: '700', textTransform: 'capitalize' },
  active: { color: '#ffffff', fontWeight: '800' },
});
