import { useDeferredValue } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { ClipPath, Defs, G, Path, Rect } from 'react-native-svg';
import { contourLines } from '@/lib/ui/contours';
import { colours } from '@/lib/ui/theme';

/** Faint contour lines behind the content that follows. The content doesn't wait for them. */
export function TopoBackground() {
  const isDrawn = useDeferredValue(true, false);
  return (
    <View style={styles.fill} aria-hidden>
      <Svg width="100%" height="100%" viewBox="0 0 390 844" preserveAspectRatio="xMidYMid slice">
        <Defs>
          <ClipPath id="topo">
            <Rect width={390} height={720} />
          </ClipPath>
        </Defs>
        <G clipPath="url(#topo)">
          <Path
            d={isDrawn ? contourLines() : ''}
            fill="none"
            stroke={colours.white}
            strokeWidth={1}
            strokeOpacity={0.038}
          />
        </G>
      </Svg>
    </View>
  );
}

const styles = StyleSheet.create({ fill: { ...StyleSheet.absoluteFill, pointerEvents: 'none' } });
