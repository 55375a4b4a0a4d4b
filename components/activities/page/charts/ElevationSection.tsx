import { StyleSheet, useWindowDimensions, View } from 'react-native';
import Svg, { G, Line, Path, Text as SvgText } from 'react-native-svg';
import { Card } from '@/components/ui/Card';
import { Text } from '@/components/ui/Text';
import { drawElevation, ELEVATION_HEIGHT, lowestOf } from '@/lib/activities/elevationDrawing';
import type { ActivityElevation } from '@/lib/activities/gpxStats';
import { ACTIVITY_DATA_COLOURS, ASCENT_COLOUR, DESCENT_COLOUR } from '@/lib/ui/dataColours';
import { roundHalfUp } from '@/lib/ui/format';
import { colours, fontFace } from '@/lib/ui/theme';
import type { PageProps } from '../useActivityPage';
import { chartWidth } from './chartWidth';
import { Legend } from './Legend';

const { red, orange, yellow, neutral, mint, blue } = ACTIVITY_DATA_COLOURS;

const GRADES = [
  { colour: red, label: '>15%' },
  { colour: orange, label: '8–15%' },
  { colour: yellow, label: '3–8%' },
  { colour: neutral, label: 'Flat' },
  { colour: mint, label: '3–8% ↓' },
  { colour: blue, label: '>8% ↓' },
];

export function ElevationSection({ activity, parts }: PageProps) {
  const elevation = parts.gpx?.elevation;
  if (!elevation) return null;
  return (
    <Card title="Elevation">
      <View style={styles.summary}>
        <Value sign="↑" label="Ascent" metres={activity.ascent} colour={ASCENT_COLOUR} />
        <Value sign="↓" label="Descent" metres={activity.descent} colour={DESCENT_COLOUR} />
        <Value sign="▲" label="High" metres={elevation.maxEle} colour={colours.muted} />
        <Value sign="▼" label="Low" metres={lowestOf(elevation)} colour={colours.muted} />
      </View>
      <ElevationChart elevation={elevation} />
      <Legend entries={GRADES} />
    </Card>
  );
}

function Value(props: { sign: string; label: string; metres: number; colour: string }) {
  const { sign, label, metres, colour } = props;
  return (
    <Text look="small">
      <Text style={{ color: colour }}>{sign}</Text> {label}{' '}
      <Text style={[styles.value, { color: colour }]}>{roundHalfUp(metres)}m</Text>
    </Text>
  );
}

function ElevationChart({ elevation }: { elevation: ActivityElevation }) {
  const width = chartWidth(useWindowDimensions().width);
  const { left, right, area, lines, heights, distances } = drawElevation(elevation, width);
  const text = { fontSize: 10, fontFamily: fontFace('500'), fill: colours.muted };
  return (
    <View role="img" aria-label="Elevation profile">
      <Svg width={width} height={ELEVATION_HEIGHT}>
        {heights.map(({ y }) => (
          <Line key={y} x1={left} x2={right} y1={y} y2={y} stroke="rgba(255,255,255,0.06)" />
        ))}
        <Path d={area} fill={blue} fillOpacity={0.08} />
        {lines.map(({ colour, path }) => (
          <Path
            key={colour}
            d={path}
            stroke={colour}
            strokeWidth={2}
            strokeLinecap="round"
            strokeLinejoin="round"
            fill="none"
          />
        ))}
        {heights.map(({ y, label }) => (
          <SvgText key={y} {...text} x={left - 4} y={y + 4} textAnchor="end">
            {label}
          </SvgText>
        ))}
        <G>
          {distances.map(({ x, label }, at) => (
            <SvgText
              key={label}
              {...text}
              x={x}
              y={ELEVATION_HEIGHT - 8}
              textAnchor={at === distances.length - 1 ? 'end' : 'middle'}
            >
              {at === distances.length - 1 ? `${label} km` : label}
            </SvgText>
          ))}
        </G>
      </Svg>
    </View>
  );
}

const styles = StyleSheet.create({
  summary: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 10, rowGap: 4 },
  value: { fontWeight: '700' },
});
