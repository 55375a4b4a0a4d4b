import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import { colours } from '@/lib/ui/theme';

export const Legend = ({ entries }: { entries: { colour: string; label: string }[] }) => (
  <View style={styles.legend}>
    {entries.map(({ colour, label }) => (
      <View key={label} style={styles.entry}>
        <View style={[styles.dot, { backgroundColor: colour }]} />
        <Text style={styles.label}>{label}</Text>
      </View>
    ))}
  </View>
);

const styles = StyleSheet.create({
  legend: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 12, rowGap: 4 },
  entry: { flexDirection: 'row', alignItems: 'center', gap: 5 },
  dot: { width: 7, height: 7, borderRadius: 4 },
  label: { color: colours.muted, fontSize: 12 },
});
