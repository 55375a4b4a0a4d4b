/** [longitude, latitude] in degrees. */
export type Position = [number, number];

interface NationalGrid {
  /** The half axes of the grid's ellipsoid, in metres. */
  a: number;
  b: number;
  scale: number;
  origin: { lat: number; lng: number; east: number; north: number };
  /** The shift from the grid's datum to WGS84: metres, arc seconds and parts per million. */
  shift: { x: number; y: number; z: number; rx: number; ry: number; rz: number; ppm: number };
}

const BRITAIN: NationalGrid = {
  a: 6377563.396,
  b: 6356256.909,
  scale: 0.9996012717,
  origin: { lat: 49, lng: -2, east: 400_000, north: -100_000 },
  shift: { x: 446.448, y: -125.157, z: 542.06, rx: 0.1502, ry: 0.247, rz: 0.8421, ppm: -20.4894 },
};

const IRELAND: NationalGrid = {
  a: 6377340.189,
  b: 6356034.447,
  scale: 1.000035,
  origin: { lat: 53.5, lng: -8, east: 200_000, north: 250_000 },
  shift: { x: 482.5, y: -130.6, z: 564.6, rx: -1.042, ry: -0.214, rz: -0.631, ppm: 8.15 },
};

const WGS84 = { a: 6378137, b: 6356752.3142 };

const radians = (degrees: number) => (degrees * Math.PI) / 180;
const degrees = (angle: number) => (angle * 180) / Math.PI;

/** Column and row of a letter in a five by five square, from the south-west. The letter I isn't used. */
function letterSquare(letter: string): [number, number] {
  const index = 'ABCDEFGHJKLMNOPQRSTUVWXYZ'.indexOf(letter);
  return [index % 5, 4 - Math.floor(index / 5)];
}

/** The centre of the square that a grid reference names: "NY215072" in Britain, "V803844" in Ireland. */
export function positionOf(gridRef: string): Position {
  const match = /^([A-HJ-Z]{1,2})((?:\d\d){2,5})$/.exec(gridRef);
  if (!match) throw new Error(`Not a grid reference: ${gridRef}`);
  const [, letters = '', digits = ''] = match;
  const half = digits.length / 2;
  const unitM = 10 ** (5 - half);
  let east = (Number(digits.slice(0, half)) + 0.5) * unitM;
  let north = (Number(digits.slice(half)) + 0.5) * unitM;
  const [column, row] = letterSquare(letters.at(-1)!);
  east += column * 100_000;
  north += row * 100_000;
  if (letters.length === 1) return unproject(IRELAND, east, north);
  // Large squares are counted from V, but the grid's origin is in S.
  const [largeColumn, largeRow] = letterSquare(letters[0]!);
  return unproject(BRITAIN, east + (largeColumn - 2) * 500_000, north + (largeRow - 1) * 500_000);
}

/** The inverse of the transverse Mercator projection, then the change of datum. */
function unproject({ a, b, scale, origin, shift }: NationalGrid, east: number, north: number): Position {
  const e2 = 1 - (b * b) / (a * a);
  const n = (a - b) / (a + b);
  const lat0 = radians(origin.lat);
  const arcTo = (lat: number) => {
    const [down, up] = [lat - lat0, lat + lat0];
    return (
      b *
      scale *
      ((1 + n + (5 / 4) * n ** 2 + (5 / 4) * n ** 3) * down -
        (3 * n + 3 * n ** 2 + (21 / 8) * n ** 3) * Math.sin(down) * Math.cos(up) +
        (15 / 8) * (n ** 2 + n ** 3) * Math.sin(2 * down) * Math.cos(2 * up) -
        (35 / 24) * n ** 3 * Math.sin(3 * down) * Math.cos(3 * up))
    );
  };
  let lat = lat0;
  for (let round = 0; round < 6; round++) lat += (north - origin.north - arcTo(lat)) / (a * scale);

  const sin2 = Math.sin(lat) ** 2;
  const nu = (a * scale) / Math.sqrt(1 - e2 * sin2);
  const rho = (a * scale * (1 - e2)) / (1 - e2 * sin2) ** 1.5;
  const eta2 = nu / rho - 1;
  const t2 = Math.tan(lat) ** 2;
  const d = (east - origin.east) / nu;
  const foot =
    lat -
    Math.tan(lat) *
      (nu / rho) *
      (d ** 2 / 2 - (d ** 4 / 24) * (5 + 3 * t2 + eta2 - 9 * t2 * eta2) + (d ** 6 / 720) * (61 + 90 * t2));
  const lng =
    radians(origin.lng) +
    (d - (d ** 3 / 6) * (nu / rho + 2 * t2) + (d ** 5 / 120) * (5 + 28 * t2 + 24 * t2 ** 2)) / Math.cos(lat);

  const radius = a / Math.sqrt(1 - e2 * Math.sin(foot) ** 2);
  const x = radius * Math.cos(foot) * Math.cos(lng);
  const y = radius * Math.cos(foot) * Math.sin(lng);
  const z = radius * (1 - e2) * Math.sin(foot);
  const [rx, ry, rz] = [shift.rx, shift.ry, shift.rz].map((seconds) => radians(seconds / 3600)) as [
    number,
    number,
    number,
  ];
  const stretch = 1 + shift.ppm / 1e6;
  const x2 = shift.x + stretch * (x - rz * y + ry * z);
  const y2 = shift.y + stretch * (rz * x + y - rx * z);
  const z2 = shift.z + stretch * (-ry * x + rx * y + z);

  const e2Wgs = 1 - WGS84.b ** 2 / WGS84.a ** 2;
  const across = Math.hypot(x2, y2);
  let latitude = Math.atan2(z2, across * (1 - e2Wgs));
  for (let round = 0; round < 4; round++) {
    const normal = WGS84.a / Math.sqrt(1 - e2Wgs * Math.sin(latitude) ** 2);
    latitude = Math.atan2(z2 + e2Wgs * normal * Math.sin(latitude), across);
  }
  const round6 = (value: number) => Math.round(value * 1e6) / 1e6;
  return [round6(degrees(Math.atan2(y2, x2))), round6(degrees(latitude))];
}
