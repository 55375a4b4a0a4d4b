import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';

export const Legend = ({ entries }: { entries: { colour: string; label: string }[] }) => (
  <View style={styles.legend}>
    {entries.map(({ colour, label }) => (
      <View key={label} style={styles.entry}>
        <View style={[styles.dot, { backgroundColor: colour }]} />
        <Text look="tiny">{label}</Text>
      </View>
    ))}
  </View>
);

const styles = StyleSheet.create({
  legend: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 12, rowGap: 4 },
  entry: { flexDirection: 'row', alignItems: 'center', gap: 5 },
  dot: { width: 7, height: 7, borderRadius: 4 },
});
