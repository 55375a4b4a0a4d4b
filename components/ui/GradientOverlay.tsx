import { useId } from 'react';
import { StyleSheet } from 'react-native';
import Svg, { Defs, LinearGradient, Rect, Stop } from 'react-native-svg';
import { CHARCOAL } from '@/lib/ui/theme';

interface Props {
  /** Opacities from the top to the bottom, evenly spaced. */
  stops: readonly number[];
}

/** Fades a picture into the page below it, so that text on the picture is readable. */
export function GradientOverlay({ stops }: Props) {
  const id = useId();
  return (
    <Svg width="100%" height="100%" aria-hidden style={StyleSheet.absoluteFill}>
      <Defs>
        <LinearGradient id={id} x1="0" y1="0" x2="0" y2="1">
          {stops.map((opacity, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: only its position tells one stop from another.
            <Stop key={at} offset={at / (stops.length - 1)} stopColor={CHARCOAL} stopOpacity={opacity} />
          ))}
        </LinearGradient>
      </Defs>
      <Rect width="100%" height="100%" fill={`url(#${id})`} />
    </Svg>
  );
}
