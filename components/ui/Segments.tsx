import type { LucideIcon } from 'lucide-react-native';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { textColourOn } from '@/lib/ui/colour';
import { colours } from '@/lib/ui/theme';
import { CountBadge } from './CountBadge';
import { Press } from './Press';
import { Text } from './Text';

interface Option<Key extends string> {
  key: Key;
  label: string;
  /** Shown after the label. */
  count?: number;
  Icon?: LucideIcon;
  /** The number of new items there. */
  newCount?: number;
  /** What screen readers say instead of the label and its numbers. */
  spoken?: string;
}

interface Props<Key extends string> {
  options: readonly Option<Key>[];
  /** Null if none is chosen, because the screen shows something else. */
  chosen: Key | null;
  onChoose: (key: Key) => void;
  colour?: string;
  /** The name of the setting that this changes. Without it, the segments are tabs for the content below. */
  setting?: string;
  /** One above the other, for long labels on a narrow screen. */
  isStacked?: boolean;
}

/** A bar of a few options next to each other, of which one is chosen. */
export function Segments<Key extends string>(props: Props<Key>) {
  const { options, chosen, onChoose, colour = colours.action, setting, isStacked } = props;
  const isNarrow = useWindowDimensions().width < 400;
  const isCrowded = isNarrow && options.length > 3;
  const hasRoomForIcons = !isNarrow || options.length < 3;
  return (
    <View
      role={setting ? 'radiogroup' : 'tablist'}
      aria-label={setting}
      style={[styles.bar, isStacked && styles.stacked]}
    >
      {options.map(({ key, label, count, Icon, newCount = 0, spoken }) => {
        const isOn = key === chosen;
        return (
          <Press
            key={key}
            {...(setting ? { role: 'radio', 'aria-checked': isOn } : { role: 'tab', 'aria-selected': isOn })}
            aria-label={spoken}
            onPress={() => onChoose(key)}
            style={[styles.segment, isOn && { backgroundColor: colour }]}
          >
            {Icon && hasRoomForIcons && (
              <Icon size={15} color={isOn ? textColourOn(colour) : colours.muted} strokeWidth={2.2} />
            )}
            <Text
              numberOfLines={1}
              adjustsFontSizeToFit
              style={[
                styles.label,
                (Icon || isCrowded) && styles.small,
                isOn && { color: textColourOn(colour), fontWeight: '800' },
              ]}
            >
              {count === undefined ? label : `${label} ${count}`}
            </Text>
            {newCount > 0 && <CountBadge count={newCount} />}
          </Press>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: 4,
    padding: 4,
    borderRadius: 18,
    backgroundColor: 'rgba(255,255,255,0.06)',
  },
  stacked: { flexDirection: 'column' },
  segment: {
    // As wide as their texts, so that none is cut off. With a large font, some move to the next line.
    flexGrow: 1,
    maxWidth: '100%',
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    // Small enough for three segments with icons and numbers side by side on a screen of 411 px.
    gap: 4,
    paddingHorizontal: 5,
    borderRadius: 14,
  },
  label: { flexShrink: 1, color: colours.soft, fontSize: 15, fontWeight: '700' },
  small: { fontSize: 13 },
});
