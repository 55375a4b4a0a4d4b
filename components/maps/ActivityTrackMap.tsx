import { MapboxStaticImage, type StaticMapProps } from '@/components/maps/MapboxStaticImage';
import { readNumber } from '@/lib/api/read';
import { parseRouteLine, parseRouteSegments } from '@/lib/routes/routePayload';

interface Props extends Omit<StaticMapProps, 'lngLatPoints' | 'lngLatSegments'> {
  /** The route, in any format in which it's stored or sent. */
  mapPoints?: unknown;
  /** Used if `mapPoints` has no line. */
  fallbackMapPoints?: unknown;
}

function readTrack(payloads: unknown[]) {
  for (const payload of payloads) {
    const line = parseRouteLine(payload);
    if (line.length >= 2) return { line, sections: parseRouteSegments(payload) };
  }
  return { line: [], sections: [] };
}

/** A picture of a route, for cards and sheets. */
export function ActivityTrackMap({ mapPoints, fallbackMapPoints, distanceM, height = 220, ...rest }: Props) {
  const { line, sections } = readTrack([mapPoints, fallbackMapPoints]);
  return (
    <MapboxStaticImage
      {...rest}
      height={height}
      distanceM={distanceM == null ? null : readNumber(distanceM)}
      lngLatPoints={line}
      lngLatSegments={sections}
    />
  );
}
