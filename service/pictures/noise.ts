import { seededRandom } from '../country/data';

const SIZE = 256;
const MASK = SIZE - 1;

/** Smooth noise on a plane, with values from -1 to 1. It is the same in every run. */
export type Noise = (x: number, y: number) => number;

/** Gradient noise: each point of an integer grid has its own random slope. */
export function createNoise(seed: number): Noise {
  const random = seededRandom(seed);
  const order = Uint8Array.from({ length: SIZE }, (_, at) => at);
  for (let at = MASK; at > 0; at--) {
    const other = Math.floor(random() * (at + 1));
    [order[at], order[other]] = [order[other]!, order[at]!];
  }
  const slopesX = new Float64Array(SIZE);
  const slopesY = new Float64Array(SIZE);
  for (let at = 0; at < SIZE; at++) {
    const angle = random() * 2 * Math.PI;
    slopesX[at] = Math.cos(angle);
    slopesY[at] = Math.sin(angle);
  }
  const corner = (column: number, row: number, dx: number, dy: number) => {
    const at = order[(order[column & MASK]! + row) & MASK]!;
    return slopesX[at]! * dx + slopesY[at]! * dy;
  };
  return (x, y) => {
    const column = Math.floor(x);
    const row = Math.floor(y);
    const dx = x - column;
    const dy = y - row;
    const across = dx * dx * dx * (dx * (dx * 6 - 15) + 10);
    const down = dy * dy * dy * (dy * (dy * 6 - 15) + 10);
    const top = corner(column, row, dx, dy);
    const bottom = corner(column, row + 1, dx, dy - 1);
    const upper = top + across * (corner(column + 1, row, dx - 1, dy) - top);
    const lower = bottom + across * (corner(column + 1, row + 1, dx - 1, dy - 1) - bottom);
    return 1.5 * (upper + down * (lower - upper));
  };
}

/** Adds up several layers of noise. Each layer is half as large and half as strong as the one before. */
export function layered(noise: Noise, x: number, y: number, layers: number) {
  let sum = 0;
  let strength = 0.5;
  let scale = 1;
  for (let layer = 0; layer < layers; layer++) {
    sum += strength * noise(x * scale + 17 * layer, y * scale - 31 * layer);
    strength *= 0.5;
    scale *= 2.03;
  }
  return sum;
}

/** Rises from 0 to 1 while the value goes from `from` to `to`, with a smooth start and end. */
export function smooth(from: number, to: number, value: number) {
  const share = Math.min(1, Math.max(0, (value - from) / (to - from)));
  return share * share * (3 - 2 * share);
}
