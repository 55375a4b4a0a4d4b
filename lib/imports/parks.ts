export type LatLng = [lat: number, lng: number];

/**
 * National parks and similar areas as boxes: south, north, west, east. Each box is about ten kilometres wider
 * than the park, since many walks begin in villages nearby.
 */
const NATIONAL_PARK_BOXES = [
  [54.26, 54.89, -3.68, -2.52],
  [53.09, 53.61, -2.13, -1.39],
  [53.91, 54.54, -2.73, -1.72],
  [54.21, 54.64, -1.25, -0.37],
  [51.61, 52.04, -3.68, -2.97],
  [52.61, 53.29, -4.38, -3.52],
  [56.61, 57.29, -4.13, -3.07],
  [55.91, 56.64, -4.88, -4.07],
  [50.36, 50.81, -4.23, -3.59],
  [50.99, 51.34, -3.98, -3.32],
  [55.01, 55.59, -2.63, -1.87],
  [54.66, 55.29, -5.03, -3.87],
  [51.61, 52.04, -5.33, -4.57],
  [54.41, 55.09, -2.93, -2.07],
] as const;

const POINTS_TESTED = 20;

const coordInPark = (lat: number, lng: number) =>
  NATIONAL_PARK_BOXES.some(
    ([south, north, west, east]) => lat >= south && lat <= north && lng >= west && lng <= east,
  );

/** Whether a line touches a park. Checks some of its points and both ends. */
export function touchesPark(line: readonly LatLng[]): boolean {
  const step = Math.max(1, Math.floor(line.length / POINTS_TESTED));
  return line.some((place, at) => (at % step === 0 || at === line.length - 1) && coordInPark(...place));
}

const MAX_POINTS = 20_000;
const PRECISION = 1e5;
const MAX_NUMBER_LENGTH = 7;

/** Decodes a line in the encoded polyline format. An incomplete point at its end is left out. */
export function decodePolyline(text: string): LatLng[] {
  const points: LatLng[] = [];
  let at = 0;

  function readChange(): number | null {
    let bits = 0;
    for (let chunk = 0; chunk < MAX_NUMBER_LENGTH; chunk++) {
      const value = text.charCodeAt(at++) - 63;
      if (!(value >= 0)) return null;
      bits += (value & 0x1f) * 2 ** (5 * chunk);
      if (value < 0x20) return bits % 2 ? -(bits + 1) / 2 : bits / 2;
    }
    return null;
  }

  let [lat, lng] = [0, 0];
  while (at < text.length && points.length < MAX_POINTS) {
    const [north, east] = [readChange(), readChange()];
    if (north === null || east === null) break;
    lat += north;
    lng += east;
    points.push([lat / PRECISION, lng / PRECISION]);
  }
  return points;
}

const [WIDTH, HEIGHT, MARGIN] = [100, 62, 6];

/** The line as an SVG path in a box of 100 by 62, with north at the top. "" for fewer than two points. */
export function coordsToSvgPath(line: readonly LatLng[]): string {
  if (line.length < 2) return '';
  const scale = (values: number[], size: number) => {
    const least = values.reduce((a, b) => Math.min(a, b));
    const span = values.reduce((a, b) => Math.max(a, b)) - least || 0.001;
    return (value: number) => ((value - least) / span) * (size - 2 * MARGIN);
  };
  const up = scale(
    line.map(([lat]) => -lat),
    HEIGHT,
  );
  const across = scale(
    line.map(([, lng]) => lng),
    WIDTH,
  );
  return `M ${line.map(([lat, lng]) => `${MARGIN + across(lng)},${MARGIN + up(-lat)}`).join(' L ')}`;
}
