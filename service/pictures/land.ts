import { type Colour, GROUND, mix } from './light';
import { createNoise, layered, type Noise, smooth } from './noise';
import type { Scene } from './scenes';
import type { Sky } from './sky';
import { SIGHT_M, type Terrain, WATER_M } from './terrain';

const NEAREST_M = 25;
/** How many heights are looked up along a line of sight. They are closer together near the viewer. */
export const STEPS = 380;
/** The horizontal field of view in radians. */
export const VIEW_ANGLE = 0.85;
/** The angle between two columns at the usual width, which is exact enough for shading at any width. */
const LOOK_APART = VIEW_ANGLE / 900;

/** Heights and colours of land and water along lines of sight, in the scene's light and weather. */
export function createLand({ hour, weather, seed }: Scene, terrain: Terrain, eyes: number, sky: Sky) {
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

  /** Water reflects the sky, with ripples. */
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
    // The slope to the east and north, and how directly the sun shines on it.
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
    // Far away, the samples are further apart than the small details, which therefore fade out.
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
    // Brush strokes have the same size everywhere in the picture. The foreground is darker.
    const stroke = layered(patches, bearingStroke, step * 0.55, 2);
    const tone = (1 + 0.5 * fine + 0.5 * stroke) * (0.6 + 0.4 * smooth(60, 1500, distance));
    return [colour[0] * tone, colour[1] * tone, colour[2] * tone];
  }

  function throughAir(colour: Colour, bearing: number, distance: number, height: number): Colour {
    const air = sky.air(bearing);
    // Distant hills first turn blue, then pale.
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
