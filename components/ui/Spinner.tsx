import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { colours } from '@/lib/ui/theme';
import { Text } from './Text';

interface Props {
  /** Spoken, and drawn below when it is worth reading. */
  label?: string;
  showsLabel?: boolean;
  /** Takes the rest of the screen and stands in its middle. */
  fills?: boolean;
}

/** Something is on its way and there is nothing to show yet. */
export function Spinner({ label = 'Loading', showsLabel = false, fills = false }: Props) {
  return (
    <View role="status" aria-label={label} style={[styles.box, fills && styles.fills]}>
      {/* The box speaks for it. */}
      <ActivityIndicator aria-hidden size={fills ? 'large' : 'small'} color={colours.action} />
      {showsLabel && <Text style={styles.label}>{label}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { alignItems: 'center', justifyContent: 'center', gap: 12, padding: 16 },
  fills: { flex: 1 },
  label: { color: colours.muted, fontSize: 15, textAlign: 'center' },
});
