/** The summit that the contour lines run around. The drawing is 390 wide and 844 high. */
const SUMMIT = { x: 195, y: 380, across: 140, down: 100, twist: 0.5, seed: 1.2 };
const RINGS = 25;
const RING_GAP = 45;
const POINTS = 14;

type Point = [x: number, y: number];

function ringPoints(ring: number): Point[] {
  const scale = 1 + (ring * RING_GAP) / SUMMIT.across;
  const seed = SUMMIT.seed + ring * 0.5;
  return Array.from({ length: POINTS }, (_, i) => {
    const angle = (i / POINTS) * 2 * Math.PI + SUMMIT.twist;
    const wobble =
      1 +
      0.15 * Math.sin(2 * angle + seed) +
      0.08 * Math.cos(3 * angle + 0.85 * seed) +
      0.05 * Math.sin(5 * angle + 1.7 * seed) +
      0.03 * Math.cos(7 * angle + 0.6 * seed);
    return [
      SUMMIT.x + Math.cos(angle) * SUMMIT.across * scale * wobble,
      SUMMIT.y + Math.sin(angle) * SUMMIT.down * scale * wobble,
    ];
  });
}

const formatPoint = ([x, y]: Point) => `${x.toFixed(1)} ${y.toFixed(1)}`;

/** A closed Catmull-Rom curve through the points. */
function smoothOutline(points: Point[]): string {
  const at = (i: number) => points[(i + points.length) % points.length]!;
  const handle = (i: number, sign: number): Point => [
    at(i)[0] + (sign * (at(i + 1)[0] - at(i - 1)[0])) / 6,
    at(i)[1] + (sign * (at(i + 1)[1] - at(i - 1)[1])) / 6,
  ];
  const curves = points.map(
    (_, i) => `C${formatPoint(handle(i, 1))} ${formatPoint(handle(i + 1, -1))} ${formatPoint(at(i + 1))}`,
  );
  return `M${formatPoint(at(0))}${curves.join('')}Z`;
}

let lines = '';

/**
 * All contour lines as one path: separate see-through paths would look brighter where they cross. The path is
 * computed once, since every screen draws the same one.
 */
export function contourLines(): string {
  lines ||= Array.from({ length: RINGS }, (_, ring) => smoothOutline(ringPoints(ring))).join('');
  return lines;
}
