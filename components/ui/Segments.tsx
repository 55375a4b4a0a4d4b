import { StyleSheet, View } from 'react-native';
import { textOn } from '@/lib/ui/colour';
import { colours } from '@/lib/ui/theme';
import { Press } from './Press';
import { Text } from './Text';

interface Props<Key extends string> {
  options: readonly { key: Key; label: string; count?: number }[];
  chosen: Key;
  onChoose: (key: Key) => void;
  colour?: string;
  /** Tabs change what stands below; otherwise this is a setting with a name. */
  setting?: string;
}

/** One of a few, side by side in one bar. */
export function Segments<Key extends string>(props: Props<Key>) {
  const { options, chosen, onChoose, colour = colours.action, setting } = props;
  return (
    <View role={setting ? 'radiogroup' : 'tablist'} aria-label={setting} style={styles.bar}>
      {options.map(({ key, label, count }) => {
        const isOn = key === chosen;
        return (
          <Press
            key={key}
            {...(setting ? { role: 'radio', 'aria-checked': isOn } : { role: 'tab', 'aria-selected': isOn })}
            onPress={() => onChoose(key)}
            style={[styles.segment, isOn && { backgroundColor: colour }]}
          >
            <Text
              numberOfLines={1}
              adjustsFontSizeToFit
              style={[styles.label, isOn && { color: textOn(colour), fontWeight: '800' }]}
            >
              {count === undefined ? label : `${label} ${count}`}
            </Text>
          </Press>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', gap: 4, padding: 4, borderRadius: 18, backgroundColor: '#1f1f1f' },
  segment: {
    // By their texts, so that the longest is never cut.
    flexGrow: 1,
    flexShrink: 1,
    minHeight: 44,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 8,
    borderRadius: 14,
  },
  label: { color: colours.soft, fontSize: 15, fontWeight: '700' },
});
