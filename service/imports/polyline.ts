const PRECISION = 1e5;

function encodeNumber(value: number): string {
  let rest = value < 0 ? ~(value << 1) : value << 1;
  let text = '';
  while (rest >= 0x20) {
    text += String.fromCharCode((0x20 | (rest & 0x1f)) + 63);
    rest >>= 5;
  }
  return text + String.fromCharCode(rest + 63);
}

/** Encodes a line as a polyline text, the short format of map services. */
export function encodeLine(points: readonly { lat: number; lng: number }[]): string {
  let before = [0, 0];
  return points
    .map(({ lat, lng }) => {
      const place = [Math.round(lat * PRECISION), Math.round(lng * PRECISION)];
      const text = place.map((value, at) => encodeNumber(value - before[at]!)).join('');
      before = place;
      return text;
    })
    .join('');
}
