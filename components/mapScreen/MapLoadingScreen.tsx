import { useEffect, useState } from 'react';
import { Animated, Easing, Image, Platform, StyleSheet, View } from 'react-native';
import icon from '@/assets/brand/adaptive-icon.png';
import { Button } from '@/components/ui/Button';
import { Text } from '@/components/ui/Text';
import { pressGuard } from '@/lib/mapScreen/mapScreen';
import { CHARCOAL, colours } from '@/lib/ui/theme';

const SLOW_AFTER_MS = 3000;
const FADE_MS = 400;
const DOT_DELAYS_MS = [0, 250, 500];

/** Twenty faint dots in the background, always at the same places. */
const STARS = Array.from({ length: 20 }, (_, i) => {
  const size = i % 3 === 0 ? 3 : 2;
  return {
    top: `${50 + 40 * Math.sin(2.3 * i)}%`,
    left: `${50 + 40 * Math.cos(1.7 * i)}%`,
    width: size,
    height: size,
    opacity: 0.3 + 0.1 * (i % 5),
  } as const;
});

interface Props {
  /** 0 to 1. */
  progress: number;
  onContinue: () => void;
}

/** Covers the map until it has been drawn. */
export function MapLoadingScreen({ progress, onContinue }: Props) {
  const [isSlow, setSlow] = useState(false);
  useEffect(() => {
    const timer = setTimeout(setSlow, SLOW_AFTER_MS, true);
    return () => clearTimeout(timer);
  }, []);
  const percent = Math.round(Math.min(1, Math.max(0, progress)) * 100);
  return (
    <View onTouchStart={pressGuard.armSheetTouchGuard} style={styles.screen}>
      {STARS.map((star) => (
        <View key={star.top} style={[styles.star, star]} />
      ))}
      <Image source={icon} resizeMode="contain" style={styles.icon} />
      <Text role="heading" style={styles.title}>
        Preparing your map
      </Text>
      <Text style={styles.text}>Loading map data...</Text>
      <View
        role="progressbar"
        aria-label="Loading map data"
        aria-valuemin={0}
        aria-valuemax={100}
        aria-valuenow={percent}
        style={styles.track}
      >
        <View style={[styles.bar, { width: `${percent}%` }]} />
      </View>
      <Dots />
      {isSlow && (
        <View style={styles.slow}>
          <Text style={styles.slowTitle}>The map is taking a little longer</Text>
          <Text style={styles.text}>
            You can open it now while live fell and parking details finish loading.
          </Text>
          <Button
            label="Open map now"
            spoken="Open map while details continue loading"
            onPress={() => {
              pressGuard.armSheetTouchGuard();
              onContinue();
            }}
          />
        </View>
      )}
    </View>
  );
}

function Dots() {
  const [opacities] = useState(() => DOT_DELAYS_MS.map(() => new Animated.Value(0)));
  useEffect(() => {
    const fade = (opacity: Animated.Value, toValue: number) =>
      Animated.timing(opacity, {
        toValue,
        duration: FADE_MS,
        easing: Easing.in(Easing.ease),
        useNativeDriver: Platform.OS !== 'web',
        // Lists on other tabs wait for interactions to end before they render more rows, and this animation never ends.
        isInteraction: false,
      });
    const pulses = opacities.map((opacity, i) =>
      Animated.loop(
        Animated.sequence([
          Animated.delay(DOT_DELAYS_MS[i]!),
          fade(opacity, 1),
          fade(opacity, 0),
          Animated.delay(2 * FADE_MS - DOT_DELAYS_MS[i]!),
        ]),
      ),
    );
    for (const pulse of pulses) pulse.start();
    return () => {
      for (const pulse of pulses) pulse.stop();
    };
  }, [opacities]);
  return (
    <View style={styles.dots}>
      {opacities.map((opacity, i) => (
        <Animated.View key={DOT_DELAYS_MS[i]} style={[styles.dot, { opacity }]} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    padding: 24,
    backgroundColor: CHARCOAL,
  },
  star: { position: 'absolute', borderRadius: 2, backgroundColor: '#c9a843' },
  icon: { width: 130, height: 130 },
  title: { color: colours.text, fontSize: 22, fontWeight: '800' },
  text: { color: colours.muted, fontSize: 14, lineHeight: 20, textAlign: 'center' },
  track: {
    width: '80%',
    height: 4,
    marginTop: 14,
    borderRadius: 2,
    overflow: 'hidden',
    backgroundColor: 'rgba(255,255,255,0.1)',
  },
  bar: { height: 4, backgroundColor: colours.action },
  dots: { flexDirection: 'row', gap: 8, marginTop: 14 },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: colours.action },
  slow: {
    maxWidth: 380,
    gap: 10,
    marginTop: 18,
    padding: 18,
    borderRadius: 20,
    backgroundColor: 'rgba(255,255,255,0.05)',
  },
  slowTitle: { color: colours.text, fontSize: 16, fontWeight: '700', textAlign: 'center' },
});
