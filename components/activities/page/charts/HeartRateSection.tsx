import { useWindowDimensions, View } from 'react-native';
import Svg, { Line, Path, Rect, Text as SvgText } from 'react-native-svg';
import { Card } from '@/components/ui/Card';
import { firstPositiveDistanceKm } from '@/lib/activities/distanceTicks';
import type { ActivityHeartRate } from '@/lib/activities/gpxStats';
import { drawHeartRate, HEART_RATE_HEIGHT } from '@/lib/activities/heartRateDrawing';
import { ACTIVITY_DATA_COLOURS, HEART_RATE_ZONES } from '@/lib/ui/dataColours';
import { colours, fontFace } from '@/lib/ui/theme';
import type { PageProps } from '../useActivityPage';
import { chartWidth } from './chartWidth';
import { HeartRateFigures } from './HeartRateFigures';
import { Legend } from './Legend';

const ZONES = HEART_RATE_ZONES.map(({ label, range, colour }) => ({
  colour,
  label: `${label} ${range.replace(' bpm', '')}`,
}));

export function HeartRateSection({ activity, parts }: PageProps) {
  const heartRate = parts.gpx?.heartRate;
  if (!heartRate) return null;
  const distanceKm = firstPositiveDistanceKm(
    heartRate.maxDistKm,
    parts.gpx?.elevation?.totalDistKm,
    activity.distance / 1000,
  );
  return (
    <Card title="Heart rate">
      <HeartRateFigures heartRate={heartRate} />
      <HeartRateChart heartRate={heartRate} distanceKm={distanceKm} />
      <Legend entries={ZONES} />
    </Card>
  );
}

function HeartRateChart({ heartRate, distanceKm }: { heartRate: ActivityHeartRate; distanceKm: number }) {
  const width = chartWidth(useWindowDimensions().width);
  const drawing = drawHeartRate(heartRate, distanceKm, width);
  if (!drawing) return null;
  const { left, right, top, floor, line, area, bands, grid, average, distances } = drawing;
  const { red } = ACTIVITY_DATA_COLOURS;
  const text = { fontSize: 10, fontFamily: fontFace('500'), fill: colours.muted };
  const axis = { stroke: 'rgba(255,255,255,0.08)' };
  return (
    <View role="img" aria-label="Heart rate by distance">
      <Svg width={width} height={HEART_RATE_HEIGHT}>
        {bands.map(({ key, background, y, height }) => (
          <Rect key={key} x={left} y={y} width={right - left} height={height} fill={background} />
        ))}
        {grid.map(({ bpm, y }) => (
          <Line key={bpm} x1={left} x2={right} y1={y} y2={y} stroke="rgba(255,255,255,0.05)" />
        ))}
        {grid.map(({ bpm, y }) => (
          <SvgText key={bpm} {...text} x={left - 4} y={y + 3} textAnchor="end">
            {bpm}
          </SvgText>
        ))}
        <Path d={area} fill={red} fillOpacity={0.14} />
        <Path d={line} stroke={red} strokeWidth={1.5} fill="none" />
        {average && (
          <>
            <Line
              x1={left}
              x2={right}
              y1={average.y}
              y2={average.y}
              stroke="rgba(255,255,255,0.3)"
              strokeDasharray="3 3"
            />
            <SvgText {...text} x={right - 4} y={average.y - 3} textAnchor="end">
              {average.bpm}
            </SvgText>
          </>
        )}
        <Line x1={left} x2={right} y1={floor} y2={floor} {...axis} />
        <Line x1={left} x2={left} y1={top} y2={floor} {...axis} />
        {distances.map(({ x, label }, at) => (
          <SvgText
            key={label}
            {...text}
            x={x}
            y={floor + 16}
            textAnchor={at === distances.length - 1 ? 'end' : 'middle'}
          >
            {at === distances.length - 1 ? `${label} km` : label}
          </SvgText>
        ))}
      </Svg>
    </View>
  );
}
