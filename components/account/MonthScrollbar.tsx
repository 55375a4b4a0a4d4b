import { type GestureResponderEvent, StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import { withOpacity } from '@/lib/ui/colour';
import { colours } from '@/lib/ui/theme';
import type { SectionScroll } from './useSectionScroll';

interface Props {
  scroll: SectionScroll;
  /** The month that the list shows at the moment. */
  month: string | null;
}

/** A scrollbar that the user can drag. It shows the month beside the thumb. */
export function MonthScrollbar({ scroll, month }: Props) {
  const { thumb, isActive, activate, rest, dragTo } = scroll;
  if (!thumb) return null;
  const follow = ({ nativeEvent }: GestureResponderEvent) => dragTo(nativeEvent.locationY);
  return (
    <>
      {isActive && month && (
        <View pointerEvents="none" style={[styles.bubble, { top: thumb.bubbleTop }]}>
          <Text maxFontSizeMultiplier={1.2} style={styles.month}>
            {month}
          </Text>
        </View>
      )}
      <View
        role="slider"
        aria-label="Memory date scrollbar"
        aria-valuetext={month ?? undefined}
        style={styles.strip}
        onStartShouldSetResponder={() => true}
        onMoveShouldSetResponder={() => true}
        onResponderGrant={(event) => {
          activate();
          follow(event);
        }}
        onResponderMove={follow}
        onResponderRelease={rest}
        onResponderTerminate={rest}
      >
        <View pointerEvents="none" style={styles.track} />
        <View
          pointerEvents="none"
          style={[styles.thumb, { top: thumb.top, height: thumb.length }, isActive && styles.active]}
        />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  strip: { position: 'absolute', top: 0, right: 0, bottom: 0, width: 26 },
  track: {
    position: 'absolute',
    top: 6,
    right: 8,
    bottom: 6,
    width: 4,
    borderRadius: 2,
    backgroundColor: 'rgba(255,255,255,0.08)',
  },
  thumb: {
    position: 'absolute',
    right: 5,
    width: 10,
    borderRadius: 5,
    backgroundColor: withOpacity(colours.action, 0.6),
  },
  active: { backgroundColor: colours.leaf },
  bubble: {
    position: 'absolute',
    right: 46,
    minWidth: 76,
    minHeight: 32,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 12,
    borderRadius: 16,
    backgroundColor: colours.text,
  },
  month: { color: '#111111', fontSize: 13, fontWeight: '800' },
});
