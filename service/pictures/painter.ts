import { createLand, STEPS, VIEW_ANGLE } from './land';
import { type Colour, mix } from './light';
import type { Scene } from './scenes';
import { createSky } from './sky';
import { type Terrain, terrainAround, WATER_M } from './terrain';

const EYES_M = 45;
/** The share of the hill's height that should be visible. */
const SHOWN = 0.5;
const HIGHEST_CLIMB_M = 550;
const EARTH_M = 6_371_000;
/** Air bends light slightly around the earth. */
const BENDING = 0.87;

/** Draws a landscape. Returns 4 bytes per pixel. */
export function paint(scene: Scene, width: number, height: number): Buffer {
  const terrain = terrainAround(scene.from);
  const [towardsEast, towardsNorth] = terrain.place(scene.towards);
  const heading = Math.atan2(towardsEast, towardsNorth);
  const focus = width / VIEW_ANGLE;
  const away = Math.hypot(towardsEast, towardsNorth);
  const top = terrain.heightAt(towardsEast, towardsNorth, 100);
  const eyes = eyesOver(terrain, [towardsEast, towardsNorth], top);
  const sky = createSky(scene, heading);
  const land = createLand(scene, terrain, eyes, sky);

  // The top of the target hill is about a third of the way down the picture.
  const horizon = height * 0.36 + (focus * (top - eyes)) / away;

  const above: Colour[] = [];
  const light = new Float32Array(width * height * 3);
  const bearingOf = (column: number) => heading + (column - width / 2) / focus;
  let before = land.look(bearingOf(-1));
  let next = land.look(bearingOf(0));
  for (let column = 0; column < width; column++) {
    const bearing = bearingOf(column);
    let line = next;
    // Every other column is interpolated from its neighbours: half the time, and no visible difference.
    if (column % 2 === 1) {
      next = land.look(bearingOf(column + 1));
      line = next.map((height, step) => (height + before[step]!) / 2);
    }
    /** The top of what is already drawn in this column. */
    let open = height;
    let lastY = height + 1;
    let last: Colour | undefined;
    for (let step = 1; step < STEPS; step++) {
      const distance = land.distances[step]!;
      const seen = line[step]! - (BENDING * distance * distance) / (2 * EARTH_M);
      const y = horizon - (focus * (seen - eyes)) / distance;
      if (y < open) {
        const colour = land.colour(bearing, step, line, before);
        const from = Math.max(0, Math.floor(y));
        for (let row = from; row < Math.min(height, Math.ceil(open)); row++) {
          const share = Math.min(open, row + 1) - Math.max(y, row);
          const along = last && lastY > y ? Math.min(1, Math.max(0, (lastY - row) / (lastY - y))) : 1;
          add(light, (row * width + column) * 3, last ? mix(last, colour, along) : colour, share);
        }
        open = y;
        last = colour;
      } else last = undefined;
      lastY = y;
      if (open <= 0) break;
    }
    for (let row = 0; row < Math.min(height, Math.ceil(open)); row++) {
      // The sky changes so slowly that every other column can reuse the colours of the previous one.
      if (column % 2 === 0 || !above[row]) above[row] = sky.colour(bearing, (horizon - row) / focus);
      add(light, (row * width + column) * 3, above[row]!, Math.min(1, open - row));
    }
    before = line;
  }
  return develop(light, width, height);
}

/** The viewer's height: enough to see the upper half of the hill over the ground between, up to a limit. */
function eyesOver(terrain: Terrain, [east, north]: [number, number], top: number) {
  const ground = terrain.heightAt(0, 0, 50);
  const waist = top - SHOWN * (top - WATER_M);
  let eyes = ground + EYES_M;
  for (let share = 0.04; share < 0.8; share += 0.04) {
    const between = terrain.heightAt(east * share, north * share, 100) + 15;
    eyes = Math.max(eyes, (between - waist * share) / (1 - share));
  }
  return Math.min(eyes, ground + HIGHEST_CLIMB_M);
}

function add(light: Float32Array, at: number, colour: Colour, share: number) {
  light[at] = light[at]! + colour[0] * share;
  light[at + 1] = light[at + 1]! + colour[1] * share;
  light[at + 2] = light[at + 2]! + colour[2] * share;
}

const TONES_PER_UNIT = 2048;
/** Screen brightness by the square root of the light, with soft highlights. */
const tones = Uint8Array.from({ length: 2 * TONES_PER_UNIT }, (_, at) => {
  // Adds a little contrast in the middle tones.
  const value = 0.22 * ((at / TONES_PER_UNIT) ** 2 / 0.22) ** 1.14;
  const soft = value < 0.6 ? value : 0.6 + 0.4 * (1 - Math.exp((0.6 - value) / 0.4));
  return Math.round(255 * soft ** (1 / 2.2));
});

/** Converts light to pixels, slightly darker in the corners. */
function develop(light: Float32Array, width: number, height: number) {
  const pixels = Buffer.alloc(width * height * 4, 255);
  for (let row = 0; row < height; row++) {
    for (let column = 0; column < width; column++) {
      const corner = (column / width - 0.5) ** 2 + (row / height - 0.5) ** 2;
      const exposure = 1.16 - 0.42 * corner;
      const at = row * width + column;
      for (let part = 0; part < 3; part++) {
        const tone = Math.round(TONES_PER_UNIT * Math.sqrt(light[at * 3 + part]! * exposure));
        pixels[at * 4 + part] = tones[Math.min(tone, tones.length - 1)]!;
      }
    }
  }
  return pixels;
}
