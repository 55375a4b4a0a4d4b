import { use, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Press } from '@/components/ui/Press';
import { FontScaleLimit, Text } from '@/components/ui/Text';
import { colours } from '@/lib/ui/theme';

const LINES = 3;
const LINE_HEIGHT = 20;
// Shorter texts fit into three lines at any font size.
const SHORTEST_LONG_TEXT = 60;
// Enough to overflow three lines at the smallest font size. Measuring a whole journal would be slow.
const MEASURED_LETTERS = 400;

/** Shows three lines of a text, and the rest after "See more". */
export function Description({ text }: { text: string }) {
  const [isOpen, setOpen] = useState(false);
  // Browsers don't report how many lines a text has, so this measures its height.
  const [wholeHeight, setWholeHeight] = useState(0);
  const fontScale = Math.min(useWindowDimensions().fontScale, use(FontScaleLimit) ?? Infinity);
  const isLong = wholeHeight > LINES * LINE_HEIGHT * fontScale + 1;
  const mayBeLong = text.length > SHORTEST_LONG_TEXT || text.includes('\n');
  return (
    <View>
      <Text numberOfLines={isOpen ? undefined : LINES} style={styles.text}>
        {text}
      </Text>
      {!isOpen && mayBeLong && (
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
  text: { color: colours.soft, fontSize: 14, lineHeight: LINE_HEIGHT },
  measure: { position: 'absolute', left: 0, right: 0, top: 0, height: 0, overflow: 'hidden', opacity: 0 },
  toggle: { alignSelf: 'flex-start', paddingVertical: 6 },
  toggleText: { color: colours.leaf, fontSize: 14, fontWeight: '700' },
});
