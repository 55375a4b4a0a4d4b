import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { colours } from '@/lib/ui/theme';

const LINES = 3;
// More than three lines hold at the smallest font, and much less to lay out than a whole journal.
const MEASURED_LETTERS = 400;

/** Three lines of it, and the rest on request. */
export function Description({ text }: { text: string }) {
  const [isOpen, setOpen] = useState(false);
  // Browsers don't tell how many lines a text has, so the heights of the cut and the whole text are compared.
  const [cutHeight, setCutHeight] = useState(0);
  const [wholeHeight, setWholeHeight] = useState(0);
  const isLong = wholeHeight > cutHeight + 1 && cutHeight > 0;
  return (
    <View>
      <Text
        numberOfLines={isOpen ? undefined : LINES}
        onLayout={({ nativeEvent }) => !isOpen && setCutHeight(nativeEvent.layout.height)}
        style={styles.text}
      >
        {text}
      </Text>
      {!isOpen && (
        <View aria-hidden pointerEvents="none" style={styles.measure}>
          <Text onLayout={({ nativeEvent }) => setWholeHeight(nativeEvent.layout.height)} style={styles.text}>
            {text.slice(0, MEASURED_LETTERS)}
          </Text>
        </View>
      )}
      {(isLong || isOpen) && (
        <Press hitSlop={10} onPress={() => setOpen(!isOpen)} style={styles.toggle}>
          <Text style={styles.toggleText}>{isOpen ? 'See less' : 'See more'}</Text>
        </Press>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  text: { color: colours.soft, fontSize: 14, lineHeight: 20 },
  measure: { position: 'absolute', left: 0, right: 0, top: 0, height: 0, overflow: 'hidden', opacity: 0 },
  toggle: { alignSelf: 'flex-start', paddingVertical: 6 },
  toggleText: { color: colours.leaf, fontSize: 14, fontWeight: '700' },
});
