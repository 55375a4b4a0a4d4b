import { StyleSheet, View } from 'react-native';
import { roundHalfUp } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { CairnIcon } from './CairnIcon';
import { Text } from './Text';

/** The logo: the cairn next to the app's name. */
export function ScarrowdenLockup({ height = 44 }: { height?: number }) {
  const fontSize = roundHalfUp(height * 0.73);
  // Without padding, some phones cut off the last letter. A negative margin closes the gap in the name.
  const paddingRight = Math.max(3, roundHalfUp(fontSize * 0.1));
  const run = { fontSize, paddingRight };
  return (
    <View accessible role="img" aria-label="Scarrowden" style={styles.row}>
      <CairnIcon brand size={height} />
      <View aria-hidden style={styles.name}>
        <Text
          maxFontSizeMultiplier={1}
          style={[styles.run, styles.first, run, { marginRight: -paddingRight }]}
        >
          Scarrow
        </Text>
        <Text maxFontSizeMultiplier={1} style={[styles.run, styles.last, run]}>
          den
        </Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 7 },
  name: { flexDirection: 'row', alignItems: 'baseline' },
  run: { fontWeight: '700', letterSpacing: -0.5 },
  first: { color: colours.white },
  last: { color: colours.leaf },
});
