import { setImmediate } from 'node:timers/promises';
import type { Position } from '../maps/grid';
import { type Colour, GROUND, type Hour, mix, type Weather } from './light';
import { createNoise, layered, type Noise } from './noise';
import { SIGHT_M, type Terrain, terrainAround, WATER_M } from './terrain';

export interface Scene {
  /** Where the painter stands, and what for. */
  from: Position;
  towards: Position;
  hour: Hour;
  weather: Weather;
  seed: number;
}

const NEAREST_M = 25;
const STEPS = 380;
const EYES_M = 45;
const VIEW_ANGLE = 0.85;
const EARTH_M = 6_371_000;
/** Air bends light round the earth a little. */
const BENDING = 0.87;
const COLUMNS_AT_ONCE = 40;

/** Paints a landscape: 4 bytes a pixel, without holding the service up for long. */
export async function paint(scene: Scene, width: number, height: number): Promise<Buffer> {
  const terrain = terrainAround(scene.from);
  const [towardsEast, towardsNorth] = terrain.place(scene.towards);
  const heading = Math.atan2(towardsEast, towardsNorth);
  const focus = width / VIEW_ANGLE;
  const eyes = terrain.heightAt(0, 0, 50) + EYES_M;
  const sky = createSky(scene, heading);
  const ground = createGround(scene, terrain, eyes, sky);

  // The target's top sits a third below the upper edge.
  const away = Math.hypot(towardsEast, towardsNorth);
  const top = terrain.heightAt(towardsEast, towardsNorth, 100);
  const horizon = height * 0.36 + (focus * (top - eyes)) / away;

  const above: Colour[] = [];
  const light = new Float32Array(width * height * 3);
  const bearingOf = (column: number) => heading + (column - width / 2) / focus;
  let before = ground.look(bearingOf(-1));
  let next = ground.look(bearingOf(0));
  for (let column = 0; column < width; column++) {
    if (column % COLUMNS_AT_ONCE === 0) await setImmediate();
    const bearing = bearingOf(column);
    let line = next;
    // Every other line of sight lies midway between its neighbours, which nobody can see and takes half the time.
    if (column % 2 === 1) {
      next = ground.look(bearingOf(column + 1));
      line = next.map((height, step) => (height + before[step]!) / 2);
    }
    /** Upper edge of what is painted already in this column. */
    let open = height;
    let lastY = height + 1;
    let last: Colour | undefined;
    for (let step = 1; step < STEPS; step++) {
      const distance = ground.distances[step]!;
      const seen = line[step]! - (BENDING * distance * distance) / (2 * EARTH_M);
      const y = horizon - (focus * (seen - eyes)) / distance;
      if (y < open) {
        const colour = ground.colour(bearing, step, line, before);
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
      // The sky changes slowly enough to be worked out for every other column.
      if (column % 2 === 0 || !above[row]) above[row] = sky.colour(bearing, (horizon - row) / focus);
      add(light, (row * width + column) * 3, above[row]!, Math.min(1, open - row));
    }
    before = line;
  }
  return develop(light, width, height);
}

function add(light: Float32Array, at: number, colour: Colour, share: number) {
  light[at] = light[at]! + colour[0] * share;
  light[at + 1] = light[at + 1]! + colour[1] * share;
  light[at + 2] = light[at + 2]! + colour[2] * share;
}

type Sky = ReturnType<typeof createSky>;

function createSky({ hour, weather, seed }: Scene, heading: number) {
  const noise = createNoise(seed);
  // The sun stands to the side, so that it shapes the land.
  const sunBearing = heading + (seed % 2 ? 1 : -1) * (0.45 + ((seed >> 3) % 10) / 11);
  const grey: Colour = mix(hour.shade, hour.horizon, 0.55);

  const toSun = (bearing: number, up: number) => {
    const apart = Math.cos(bearing - sunBearing);
    return Math.max(0, apart) * Math.max(0, 1 - Math.abs(up - hour.height * 0.8));
  };
  /** The air over the horizon, warmer on the side of the sun. */
  const air = (bearing: number): Colour =>
    mix(mix(hour.horizon, grey, weather.cloud * 0.6), hour.glow, 0.5 * toSun(bearing, 0) ** 6);

  return {
    sunBearing,
    air,
    colour(bearing: number, up: number): Colour {
      const high = Math.max(0, up);
      let colour = mix(air(bearing), hour.zenith, 1 - Math.exp(-high * 3.6));
      colour = mix(colour, hour.glow, 0.75 * toSun(bearing, up) ** 22);
      // Clouds lie on a plane overhead and crowd together towards the horizon.
      const far = 1 / (high + 0.09);
      const [x, y] = [Math.sin(bearing) * far, Math.cos(bearing) * far];
      const billow = layered(noise, x * 0.8, y * 0.8, 6);
      const cover = smooth(0.32 - 0.62 * weather.cloud, 0.62 - 0.55 * weather.cloud, billow + 0.12);
      if (cover > 0) {
        const lit = layered(
          noise,
          x * 0.8 + 0.06 * Math.sin(sunBearing),
          y * 0.8 + 0.06 * Math.cos(sunBearing),
          4,
        );
        const white = mix(
          hour.shade,
          mix(hour.sun, hour.glow, 0.6),
          0.62 + 1.3 * (billow - lit) - 0.3 * weather.cloud,
        );
        colour = mix(colour, white, cover * Math.min(0.92, 0.25 + high * 5));
      }
      return colour;
    },
  };
}

function createGround({ hour, weather, seed }: Scene, terrain: Terrain, eyes: number, sky: Sky) {
  const growth = (SIGHT_M / NEAREST_M) ** (1 / (STEPS - 1));
  const distances = Float64Array.from({ length: STEPS }, (_, step) => NEAREST_M * growth ** step);
  const patches: Noise = createNoise(seed + 7);
  const sunEast = Math.sin(sky.sunBearing);
  const sunNorth = Math.cos(sky.sunBearing);
  const flat = Math.sqrt(1 - hour.height ** 2);
  const sunshine = 1 - 0.78 * weather.cloud ** 2;

  /** The heights along one line of sight. */
  function look(bearing: number) {
    const [east, north] = [Math.sin(bearing), Math.cos(bearing)];
    return Float64Array.from(distances, (distance) =>
      terrain.heightAt(east * distance, north * distance, distance * (growth - 1)),
    );
  }

  function colour(bearing: number, step: number, line: Float64Array, beside: Float64Array): Colour {
    const distance = distances[step]!;
    const height = line[step]!;
    const [east, north] = [Math.sin(bearing) * distance, Math.cos(bearing) * distance];
    const shore = smooth(1, 9, height - WATER_M);
    const dry = shore > 0 ? land(bearing, step, east, north, line, beside) : hour.shade;
    const seen = shore < 1 ? mix(water(bearing, east, north, distance), dry, shore) : dry;
    return throughAir(seen, bearing, distance, height);
  }

  /** Water shows the sky, ruffled by the wind. */
  function water(bearing: number, east: number, north: number, distance: number) {
    const ruffle = 0.05 * patches(east / 60, north / 14) + 0.03 * patches(east / 300, north / 300);
    const mirrored = sky.colour(bearing, Math.min(0.5, (eyes - WATER_M) / distance) + 0.06 + ruffle);
    return mix(mirrored, hour.shade, 0.28);
  }

  function land(
    bearing: number,
    step: number,
    east: number,
    north: number,
    line: Float64Array,
    beside: Float64Array,
  ): Colour {
    const distance = distances[step]!;
    const height = line[step]!;
    const away = (height - line[step - 1]!) / (distance - distances[step - 1]!);
    const across = (height - beside[step]!) / (distance * LOOK_APART);
    const steep = Math.hypot(away, across);
    // The slope's normal in the light of the sun.
    const slopeEast = away * Math.sin(bearing) + across * Math.cos(bearing);
    const slopeNorth = away * Math.cos(bearing) - across * Math.sin(bearing);
    const towardsSun =
      (hour.height - flat * (slopeEast * sunEast + slopeNorth * sunNorth)) / Math.sqrt(1 + steep * steep);
    const cloudShadow = smooth(-0.25, 0.3, patches(east / 2600, north / 2600) + 0.25 - 0.5 * weather.cloud);
    const sun = Math.max(0, towardsSun) * sunshine * (0.25 + 0.75 * cloudShadow) * 1.9;

    const grown = ground(east, north, height, steep, step, bearing * 130);
    return [
      grown[0] * (hour.shade[0] + hour.sun[0] * sun),
      grown[1] * (hour.shade[1] + hour.sun[1] * sun),
      grown[2] * (hour.shade[2] + hour.sun[2] * sun),
    ];
  }

  function ground(
    east: number,
    north: number,
    height: number,
    steep: number,
    step: number,
    bearingStroke: number,
  ): Colour {
    const distance = distances[step]!;
    const wide = patches(east / 900, north / 900);
    // Far away a step from sample to sample is longer than a patch of heather.
    const grain = distance * (growth - 1);
    const fine =
      Math.min(1, 9 / grain) * layered(patches, east / 45, north / 45, grain < 6 ? 5 : 3) +
      (grain < 3 ? 0.35 * layered(patches, east / 5, north / 5, 3) : 0);
    let colour = mix(GROUND.grass, GROUND.bracken, smooth(-0.1, 0.45, wide + 0.5 * fine));
    colour = mix(colour, GROUND.heather, smooth(300, 620, height + 240 * wide));
    colour = mix(GROUND.pasture, colour, smooth(130, 240, height + 60 * wide));
    const isWooded = smooth(0.12, 0.2, patches(east / 520 + 9, north / 520) + 0.3 * fine - height / 900);
    colour = mix(colour, GROUND.wood, isWooded * (1 - smooth(0.6, 0.9, steep)));
    colour = mix(colour, GROUND.rock, smooth(0.5, 0.95, steep + 0.5 * fine + height / 4000));
    const snow =
      smooth(-60, 120, height - weather.snowLine + 160 * fine) * (1 - smooth(0.75, 1.2, steep + 0.5 * fine));
    colour = mix(colour, GROUND.snow, snow);
    // Strokes of one size on the canvas, and a dark foreground that leads into the picture.
    const stroke = layered(patches, bearingStroke, step * 0.55, 2);
    const tone = (1 + 0.5 * fine + 0.5 * stroke) * (0.6 + 0.4 * smooth(60, 1500, distance));
    return [colour[0] * tone, colour[1] * tone, colour[2] * tone];
  }

  function throughAir(colour: Colour, bearing: number, distance: number, height: number): Colour {
    const air = sky.air(bearing);
    // Far hills go blue before they go pale.
    const damp = 1 + 1.8 * Math.exp(-Math.max(0, height - WATER_M) / 170);
    const veil = 1 - Math.exp((-distance * damp) / weather.sight);
    let seen = mix(colour, mix(mix(hour.shade, hour.zenith, 0.35), air, 0.25 + 0.75 * veil), veil);
    if (weather.mist > 0) {
      const top = WATER_M + weather.mist * (eyes - WATER_M) + 60 * patches(distance / 1500, bearing * 6);
      const inMist = Math.max(0, Math.min(1, (top - height) / Math.max(1, eyes - height)));
      seen = mix(seen, mix(air, hour.glow, 0.35), 1 - Math.exp((-distance * inMist) / 500));
    }
    return seen;
  }

  return { distances, look, colour };
}

/** Angle between two neighbouring lines of sight at the usual width; the shading needs no more exactness. */
const LOOK_APART = VIEW_ANGLE / 900;

function smooth(from: number, to: number, value: number) {
  const share = Math.min(1, Math.max(0, (value - from) / (to - from)));
  return share * share * (3 - 2 * share);
}

/** From light to the numbers of a screen, with soft highlights and a little less light in the corners. */
function develop(light: Float32Array, width: number, height: number) {
  const pixels = Buffer.alloc(width * height * 4, 255);
  for (let row = 0; row < height; row++) {
    for (let column = 0; column < width; column++) {
      const corner = (column / width - 0.5) ** 2 + (row / height - 0.5) ** 2;
      const exposure = 1.16 - 0.42 * corner;
      const at = row * width + column;
      for (let part = 0; part < 3; part++) {
        // A little more contrast round the middle tones.
        const value = 0.22 * ((light[at * 3 + part]! * exposure) / 0.22) ** 1.14;
        const soft = value < 0.6 ? value : 0.6 + 0.4 * (1 - Math.exp((0.6 - value) / 0.4));
        pixels[at * 4 + part] = Math.round(255 * soft ** (1 / 2.2));
      }
    }
  }
  return pixels;
}
