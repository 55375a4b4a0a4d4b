import { StyleSheet, View } from 'react-native';
import Svg, { Circle, Path } from 'react-native-svg';
import type { TracePoint } from '@/lib/activities/trace';
import { drawTrack } from '@/lib/activities/trackDrawing';
import { CHARCOAL, CHARCOAL_BORDER, colours } from '@/lib/ui/theme';

interface Props {
  points: TracePoint[];
  segments: TracePoint[][] | null;
  colour: string;
  size: number;
}

/** A simple drawing of the track, made on the phone. */
export function RouteThumbnail({ points, segments, colour, size }: Props) {
  const drawing = drawTrack(points, segments, size);
  if (!drawing) return null;
  const { paths, dots, start, end } = drawing;
  const line = { stroke: colour, fill: 'none', strokeLinecap: 'round', strokeLinejoin: 'round' } as const;
  return (
    <View style={[styles.box, { width: size, height: size }]}>
      <Svg width={size} height={size}>
        {paths.map((path) => (
          <Path key={path} d={path} {...line} strokeWidth={6} strokeOpacity={0.15} />
        ))}
        {paths.map((path) => (
          <Path key={path} d={path} {...line} strokeWidth={2} />
        ))}
        {dots.map(([cx, cy]) => (
          <Circle key={`${cx} ${cy}`} cx={cx} cy={cy} r={2} fill={colour} />
        ))}
        <Circle cx={start[0]} cy={start[1]} r={3} fill={colour} fillOpacity={0.9} />
        <Circle cx={end[0]} cy={end[1]} r={3} fill={colours.white} fillOpacity={0.8} />
      </Svg>
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    overflow: 'hidden',
    borderRadius: 14,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: CHARCOAL_BORDER,
    backgroundColor: CHARCOAL,
  },
});
