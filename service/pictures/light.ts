export type Colour = readonly [red: number, green: number, blue: number];

/** Converts a screen colour to linear light, so that colours can be added and mixed. */
const linear = (hex: string): Colour => {
  const part = (at: number) => (Number.parseInt(hex.slice(at, at + 2), 16) / 255) ** 2.2;
  return [part(1), part(3), part(5)];
};

export const mix = (from: Colour, to: Colour, share: number): Colour => [
  from[0] + share * (to[0] - from[0]),
  from[1] + share * (to[1] - from[1]),
  from[2] + share * (to[2] - from[2]),
];

/** The light at a time of day. */
export interface Hour {
  zenith: Colour;
  horizon: Colour;
  /** The sky around the sun, and clouds and mist in its light. */
  glow: Colour;
  sun: Colour;
  /** Light from the whole sky, which also reaches the shadows. */
  shade: Colour;
  /** Height of the sun, as the sine of its angle. */
  height: number;
}

export const HOURS = {
  dawn: {
    zenith: linear('#4d6d9e'),
    horizon: linear('#f3b897'),
    glow: linear('#ffd9a0'),
    sun: linear('#ffb27a'),
    shade: linear('#8087a8'),
    height: 0.16,
  },
  morning: {
    zenith: linear('#3f78ba'),
    horizon: linear('#d3e2ea'),
    glow: linear('#fff2d2'),
    sun: linear('#ffe9c0'),
    shade: linear('#8fa4bd'),
    height: 0.42,
  },
  noon: {
    zenith: linear('#2f6db5'),
    horizon: linear('#c3d9e8'),
    glow: linear('#ffffff'),
    sun: linear('#fff6e4'),
    shade: linear('#93aac4'),
    height: 0.72,
  },
  evening: {
    zenith: linear('#4a6f9f'),
    horizon: linear('#f6cf95'),
    glow: linear('#ffe2a4'),
    sun: linear('#ffc474'),
    shade: linear('#8b8ea6'),
    height: 0.24,
  },
  dusk: {
    zenith: linear('#31406e'),
    horizon: linear('#dc9c8c'),
    glow: linear('#ffc191'),
    sun: linear('#d99a80'),
    shade: linear('#7a7f9f'),
    height: 0.12,
  },
} satisfies Record<string, Hour>;

/** The effects of the weather. Lengths are in metres. */
export interface Weather {
  /** The distance at which haze hides most of a hill. */
  sight: number;
  /** From 0 for a clear sky to 1 for an overcast one. */
  cloud: number;
  /** The height of the mist in the valleys, as a share of the viewer's height. 0 for none. */
  mist: number;
  snowLine: number;
}

export const WEATHERS = {
  clear: { sight: 26_000, cloud: 0.25, mist: 0, snowLine: 9000 },
  clouds: { sight: 22_000, cloud: 0.55, mist: 0, snowLine: 9000 },
  haze: { sight: 9000, cloud: 0.3, mist: 0, snowLine: 9000 },
  mist: { sight: 20_000, cloud: 0.2, mist: 0.55, snowLine: 9000 },
  grey: { sight: 9500, cloud: 0.95, mist: 0, snowLine: 9000 },
  snow: { sight: 24_000, cloud: 0.35, mist: 0, snowLine: 380 },
} satisfies Record<string, Weather>;

/** The colours of the ground in even light. */
export const GROUND = {
  grass: linear('#6c7347'),
  pasture: linear('#7c8a50'),
  bracken: linear('#8a6b41'),
  heather: linear('#675a54'),
  rock: linear('#8b8a86'),
  wood: linear('#3a4a34'),
  snow: linear('#eef3fa'),
};
