import Check from 'lucide-react-native/icons/check';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { colours } from '@/lib/ui/theme';

interface Props {
  label: string;
  text?: string;
  isChosen: boolean;
  onPress: () => void;
}

/** One of several in a sheet, of which one is chosen. */
export const ChoiceRow = ({ label, text, isChosen, onPress }: Props) => (
  <Press role="radio" aria-label={label} aria-checked={isChosen} onPress={onPress} style={styles.row}>
    <View style={styles.texts}>
      <Text style={[styles.label, isChosen && styles.chosen]}>{label}</Text>
      {text && <Text look="quiet">{text}</Text>}
    </View>
    {isChosen && <Check size={20} color={colours.leaf} />}
  </Press>
);

const styles = StyleSheet.create({
  row: { minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 8 },
  texts: { flex: 1, gap: 1 },
  label: { color: colours.text, fontSize: 16, fontWeight: '600' },
  chosen: { color: colours.leaf },
});
