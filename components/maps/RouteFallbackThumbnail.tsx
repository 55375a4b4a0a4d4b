import Svg, { Circle, Path } from 'react-native-svg';
import type { LngLat } from '@/lib/geo';
import { sanitizeRoutePoints } from '@/lib/maps/routePoints';
import { DRAWING_WIDTH, drawRoute } from '@/lib/maps/staticMaps';
import { evenlySample } from '@/lib/routes/routePositions';

interface Props {
  points: LngLat[];
  /** The recorded sections. Two or more are drawn as separate lines. */
  segments?: LngLat[][];
  color: string;
  height: number;
}

// More points make no visible difference at this size, and a long walk has tens of thousands.
const MAX_POINTS = 600;

/** A simple drawing of the route, made on the phone. */
export function RouteFallbackThumbnail({ points, segments = [], color, height }: Props) {
  const sections = segments.length >= 2 ? segments : [points];
  const drawing = drawRoute(
    sections.map((section) => sanitizeRoutePoints(evenlySample(section, MAX_POINTS))),
    height,
  );
  if (!drawing) return null;
  const line = {
    d: drawing.path,
    stroke: color,
    fill: 'none',
    strokeLinecap: 'round',
    strokeLinejoin: 'round',
  } as const;
  return (
    <Svg width="100%" height={height} viewBox={`0 0 ${DRAWING_WIDTH} ${drawing.height}`}>
      <Path {...line} strokeWidth={12} strokeOpacity={0.18} />
      <Path {...line} strokeWidth={4} />
      <End at={drawing.start} colour={color} />
      <End at={drawing.end} colour="#ef4444" />
    </Svg>
  );
}

function End({ at: [cx, cy], colour }: { at: [number, number]; colour: string }) {
  return (
    <>
      <Circle cx={cx} cy={cy} r={7} fill={colour} />
      <Circle cx={cx} cy={cy} r={3} fill="#ffffff" fillOpacity={0.92} />
    </>
  );
}
