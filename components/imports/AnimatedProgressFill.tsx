import { useEffect, useState } from 'react';
import { Animated } from 'react-native';

interface Props {
  /** From 0 to 1. */
  share: number;
  colour: string;
  /** How long the animation to a new share takes. */
  ms: number;
}

/** The filled part of a progress bar. It animates to each new share. */
export function AnimatedProgressFill({ share, colour, ms }: Props) {
  const [width] = useState(() => new Animated.Value(share));
  useEffect(() => {
    const move = Animated.timing(width, { toValue: share, duration: ms, useNativeDriver: false });
    move.start();
    return () => move.stop();
  }, [share, ms, width]);
  const percent = width.interpolate({ inputRange: [0, 1], outputRange: ['0%', '100%'] });
  return <Animated.View style={{ width: percent, height: '100%', backgroundColor: colour }} />;
}
