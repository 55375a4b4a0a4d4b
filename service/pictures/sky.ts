import { type Colour, mix } from './light';
import { createNoise, layered, smooth } from './noise';
import type { Scene } from './scenes';

export type Sky = ReturnType<typeof createSky>;

/** The sky's colour by direction and height. `up` is the tangent of the angle above the horizon. */
export function createSky({ hour, weather, seed }: Scene, heading: number) {
  const noise = createNoise(seed);
  // The sun is to the side, so that the hills have light and shade.
  const sunBearing = heading + (seed % 2 ? 1 : -1) * (0.45 + ((seed >> 3) % 10) / 11);
  const grey: Colour = mix(hour.shade, hour.horizon, 0.55);

  const toSun = (bearing: number, up: number) => {
    const apart = Math.cos(bearing - sunBearing);
    return Math.max(0, apart) * Math.max(0, 1 - Math.abs(up - hour.height * 0.8));
  };
  /** The colour of the air at the horizon, warmer towards the sun. */
  const air = (bearing: number): Colour =>
    mix(mix(hour.horizon, grey, weather.cloud * 0.6), hour.glow, 0.5 * toSun(bearing, 0) ** 6);

  return {
    sunBearing,
    air,
    colour(bearing: number, up: number): Colour {
      const high = Math.max(0, up);
      let colour = mix(air(bearing), hour.zenith, 1 - Math.exp(-high * 3.6));
      colour = mix(colour, hour.glow, 0.75 * toSun(bearing, up) ** 22);
      // Clouds lie on a flat plane overhead, so they look closer together towards the horizon.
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
