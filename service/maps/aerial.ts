import { renderAsync } from '@resvg/resvg-js';
import { encode } from 'jpeg-js';
import { lazy } from '../country/data';
import { METRES_PER_DEGREE } from '../country/distances';
import type { Position } from '../country/grid';
import { heightAt } from '../country/heights';
import { createNoise, layered } from '../pictures/noise';
import { drawGround, type Frame, type Look } from './pictures';

const TILE_PX = 256;
/** Heights per tile in each direction. The ground between them is interpolated. */
const SAMPLES = 64;

const noise = lazy(() => [createNoise(11), createNoise(23), createNoise(37)] as const);

type Colour = [red: number, green: number, blue: number];

const mix = (a: Colour, b: Colour, share: number): Colour => {
  const part = Math.min(1, Math.max(0, share));
  return [a[0] + (b[0] - a[0]) * part, a[1] + (b[1] - a[1]) * part, a[2] + (b[2] - a[2]) * part];
};

const FIELD: Colour = [86, 104, 58];
const MEADOW: Colour = [112, 122, 70];
const BRACKEN: Colour = [116, 99, 62];
const HEATHER: Colour = [88, 78, 62];
const ROCK: Colour = [132, 128, 118];

const positionIn =
  (z: number, x: number, y: number) =>
  (across: number, down: number): Position => {
    const lng = ((x + across) / 2 ** z) * 360 - 180;
    const turn = Math.PI * (1 - (2 * (y + down)) / 2 ** z);
    return [lng, (Math.atan(Math.sinh(turn)) * 180) / Math.PI];
  };

/** Draws a tile's bare ground in late morning light, as a JPEG. */
function paintGround(z: number, x: number, y: number): Buffer {
  const place = positionIn(z, x, y);
  const [west, lat] = place(0, 0.5);
  const metresPerPx =
    ((place(1, 0.5)[0] - west) * METRES_PER_DEGREE * Math.cos((lat * Math.PI) / 180)) / TILE_PX;
  const row = SAMPLES + 3;
  const heights = Float64Array.from({ length: row * row }, (_, at) => {
    const [column, line] = [(at % row) - 1, Math.floor(at / row) - 1];
    return heightAt(place(column / SAMPLES, line / SAMPLES));
  });
  const at = (column: number, line: number) => {
    const [i, j] = [Math.floor(column), Math.floor(line)];
    const [dx, dy] = [column - i, line - j];
    const corner = (j + 1) * row + i + 1;
    const upper = heights[corner]! * (1 - dx) + heights[corner + 1]! * dx;
    const lower = heights[corner + row]! * (1 - dx) + heights[corner + row + 1]! * dx;
    return upper * (1 - dy) + lower * dy;
  };

  const [coarse, fine, patches] = noise();
  const scale = 2 ** z / 2 ** 13;
  const data = Buffer.alloc(TILE_PX * TILE_PX * 4);
  for (let py = 0; py < TILE_PX; py++) {
    for (let px = 0; px < TILE_PX; px++) {
      // Coordinates on the whole map, so that the noise continues from tile to tile.
      const [u, v] = [(x + px / TILE_PX) / scale, (y + py / TILE_PX) / scale];
      const rough = layered(coarse, u * 7, v * 7, 6);
      const grain = fine(u * 260, v * 260);
      const [column, line] = [(px / TILE_PX) * SAMPLES, (py / TILE_PX) * SAMPLES];
      const height = at(column, line) + rough * 140;
      const step = SAMPLES / TILE_PX;
      const east =
        at(column + step, line) -
        at(column, line) +
        60 * (layered(coarse, (u + 0.002) * 7, v * 7, 6) - rough);
      const south =
        at(column, line + step) -
        at(column, line) +
        60 * (layered(coarse, u * 7, (v + 0.002) * 7, 6) - rough);
      const light = 1 + Math.max(-0.45, Math.min(0.4, (0.9 * (east + south)) / metresPerPx));
      const field = patches(Math.floor(u * 60) * 0.71, Math.floor(v * 60 + Math.floor(u * 60) * 0.4) * 0.83);
      let colour = mix(FIELD, MEADOW, 0.5 + field);
      colour = mix(colour, BRACKEN, (height - 190) / 120);
      colour = mix(colour, HEATHER, (height - 420) / 160);
      colour = mix(colour, ROCK, (height - 690 + 160 * rough) / 160);
      const shade = light * (1 + 0.09 * grain);
      const offset = (py * TILE_PX + px) * 4;
      for (let channel = 0; channel < 3; channel++)
        data[offset + channel] = Math.min(255, colour[channel]! * shade);
      data[offset + 3] = 255;
    }
  }
  return encode({ data, width: TILE_PX, height: TILE_PX }, 88).data;
}

const isSmall = ({ kind }: Record<string, unknown>) => kind === 'lane' || kind === 'road';

/** What an aerial photo shows besides the bare ground. */
const SEEN: Look[] = [
  ['wood', 'fill="#2c3d24" fill-opacity="0.88"'],
  ['sea', 'fill="#16303c"'],
  ['river', 'fill="none" stroke="#2b4650" stroke-width="1.2"'],
  ['water', 'fill="#1b3440"'],
  ['path', 'fill="none" stroke="#a99c84" stroke-width="0.6" stroke-opacity="0.6"'],
  ['road', 'fill="none" stroke="#8f8a80" stroke-width="1.2"', isSmall],
  ['road', 'fill="none" stroke="#a39e95" stroke-width="2"', (tags) => !isSmall(tags)],
];

const frameOf = (z: number, x: number, y: number): Frame => ({
  width: TILE_PX,
  height: TILE_PX,
  left: x * TILE_PX,
  top: y * TILE_PX,
  worldPx: TILE_PX * 2 ** z,
});

/** A tile of the made-up satellite map. */
export async function aerialTile(z: number, x: number, y: number): Promise<Uint8Array<ArrayBuffer>> {
  const ground = paintGround(z, x, y).toString('base64');
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${TILE_PX}" height="${TILE_PX}">
    <image width="${TILE_PX}" height="${TILE_PX}" href="data:image/jpeg;base64,${ground}"/>
    ${drawGround(frameOf(z, x, y), SEEN)}</svg>`;
  return new Uint8Array((await renderAsync(svg)).asPng());
}
