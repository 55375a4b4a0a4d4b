import { StyleSheet, View } from 'react-native';
import Svg, { Circle, Line, Path, Text as SvgText } from 'react-native-svg';
import { elevationProfile, PROFILE_HEIGHT } from '@/lib/recording/elevationProfile';
import type { ElevationSample } from '@/lib/recording/types';
import { colours, fontFace } from '@/lib/ui/theme';
import { usePageWidth } from './Page';
import { Text } from './Text';

/** The width that the page's margins and the card's padding take, left and right together. */
const CHART_INSETS = 40;

export function ElevationChart({ samples }: { samples: readonly ElevationSample[] }) {
  const width = usePageWidth();
  const profile = elevationProfile(samples, width - CHART_INSETS);
  if (!profile) {
    return (
      <View style={styles.empty}>
        <Text style={styles.emptyText}>Collecting elevation data…</Text>
      </View>
    );
  }
  const { grid, area, line, newest, labels } = profile;
  return (
    <Svg width={profile.width} height={PROFILE_HEIGHT} style={styles.chart}>
      {grid.map(({ y, ...ends }) => (
        <Line key={y} {...ends} y1={y} y2={y} stroke="rgba(255,255,255,0.05)" strokeWidth={1} />
      ))}
      <Path d={area} fill="rgba(163,230,53,0.08)" />
      <Path
        d={line}
        fill="none"
        stroke={colours.lime}
        strokeWidth={2}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
      <Circle cx={newest.x} cy={newest.y} r={4} fill={colours.lime} opacity={0.9} />
      {labels.map(({ index, text, x, y }) => (
        <SvgText
          key={index}
          x={x}
          y={y}
          textAnchor="end"
          fontSize={12}
          fontFamily={fontFace()}
          fill={colours.muted}
        >
          {text}
        </SvgText>
      ))}
    </Svg>
  );
}

const styles = StyleSheet.create({
  // Extends into the card's padding.
  chart: { marginHorizontal: -7 },
  empty: { minHeight: PROFILE_HEIGHT, alignItems: 'center', justifyContent: 'center' },
  emptyText: { color: colours.muted, fontSize: 15 },
});
