import { renderAsync } from '@resvg/resvg-js';
import type { LegacyFeature } from 'geojson-vt';
import type { Position } from '../country/grid';
import { UPLAND_LEVELS_M } from '../country/ground';
import { knownHills } from '../country/hills';
import { boxAround } from '../country/shapes';
import { fontFile } from './glyphs';
import type { Palette } from './styles';
import { MAX_TILE_ZOOM, type Tile, tileAt } from './tiles';

export interface Frame {
  width: number;
  height: number;
  /** The top left corner, in pixels on a world map that is `worldPx` wide. */
  left: number;
  top: number;
  worldPx: number;
}

export interface Route {
  /** The stretches of the route, with gaps in the recording between them. */
  sections: Position[][];
  colour: string;
  hasArrows: boolean;
}

const TILE_PX = 512;
const TILE_EXTENT = 4096;
const MAX_ZOOM = 14.5;
/** Pictures have this many pixels per requested pixel, because phone screens are finer than layout units. */
const DENSITY = 2;
const ARROW_SPACING_PX = 64;

/** The place on the world map (Web Mercator), from 0 to 1 in each direction. */
function onMap([lng, lat]: Position): [number, number] {
  const angle = (lat * Math.PI) / 180;
  return [(lng + 180) / 360, (1 - Math.log(Math.tan(angle) + 1 / Math.cos(angle)) / Math.PI) / 2];
}

/** The closest view that shows all places and leaves a margin around them. */
export function frameAround(places: Position[], width: number, height: number, marginPx: number): Frame {
  // Map coordinates grow to the south, latitudes to the north.
  const [west, north, east, south] = boxAround(places.map(onMap));
  const worldPx = Math.min(
    (width - 2 * marginPx) / (east - west || 1e-9),
    (height - 2 * marginPx) / (south - north || 1e-9),
    TILE_PX * 2 ** MAX_ZOOM,
  );
  return {
    width,
    height,
    worldPx,
    left: ((west + east) / 2) * worldPx - width / 2,
    top: ((north + south) / 2) * worldPx - height / 2,
  };
}

/** A piece of the map as a PNG, with a route on it when there is one. */
export async function drawPicture(
  frame: Frame,
  palette: Palette,
  route?: Route,
): Promise<Uint8Array<ArrayBuffer>> {
  const { width, height } = frame;
  const drawing = [
    drawGround(frame, looks(palette)),
    route ? drawRoute(frame, route) : '',
    drawNames(frame, palette),
  ];
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">${drawing.join('')}</svg>`;
  const picture = await renderAsync(svg, {
    fitTo: { mode: 'zoom', value: DENSITY },
    background: palette.land,
    font: { fontFiles: [fontFile('Outfit Regular')!, fontFile('Outfit Bold')!], loadSystemFonts: false },
  });
  return new Uint8Array(picture.asPng());
}

const px = (value: number) => value.toFixed(1);
const pathOf = (points: [number, number][]) => `M${points.map(([x, y]) => `${px(x)} ${px(y)}`).join('L')}`;

export type Look = [layer: string, attributes: string, belongs?: (tags: Record<string, unknown>) => boolean];

export function looks(palette: Palette): Look[] {
  const stroke = (colour: string, width: number, more = '') =>
    `fill="none" stroke="${colour}" stroke-width="${width}" stroke-linejoin="round" stroke-linecap="round" ${more}`;
  const isKind =
    (...kinds: string[]) =>
    (tags: Record<string, unknown>) =>
      kinds.includes(String(tags.kind));
  return [
    ...UPLAND_LEVELS_M.map(
      (metres, at): Look => ['upland', `fill="${palette.upland[at]}"`, (tags) => tags.metres === metres],
    ),
    ['wood', `fill="${palette.wood}"`],
    ['sea', `fill="${palette.sea}"`],
    ['coast', stroke(palette.shore, 1)],
    ['river', stroke(palette.stream, 1.4)],
    ['water', `fill="${palette.water}"`],
    // Don't use plain `opacity` here. With it, the drawing library crashes the whole service when a path lies
    // outside the picture.
    ['path', stroke(palette.path, 1.1, 'stroke-dasharray="4 3" stroke-opacity="0.8"')],
    ['road', stroke(palette.roadEdge, 3.6), isKind('main', 'road', 'motorway')],
    ['road', stroke(palette.road.lane, 1.6), isKind('lane')],
    ['road', stroke(palette.road.road, 2.4), isKind('road')],
    ['road', stroke(palette.road.main, 2.6), isKind('main')],
    ['road', stroke(palette.road.motorway, 3), isKind('motorway')],
  ];
}

/** Draws the map in a frame as SVG. `ground` lists the layers from bottom to top. */
export function drawGround(frame: Frame, ground: Look[]) {
  const zoom = Math.max(0, Math.min(MAX_TILE_ZOOM, Math.round(Math.log2(frame.worldPx / TILE_PX))));
  const tilePx = frame.worldPx / 2 ** zoom;
  const tiles: { layers: Tile; left: number; top: number }[] = [];
  for (let x = Math.floor(frame.left / tilePx); x * tilePx < frame.left + frame.width; x++) {
    for (let y = Math.floor(frame.top / tilePx); y * tilePx < frame.top + frame.height; y++) {
      tiles.push({ layers: tileAt(zoom, x, y), left: x * tilePx - frame.left, top: y * tilePx - frame.top });
    }
  }
  const linesOf = ({ type, geometry }: LegacyFeature) => (type === 1 ? [] : geometry);
  return ground
    .map(([layer, attributes, belongs = () => true]) => {
      const paths = tiles.flatMap(({ layers, left, top }) =>
        (layers[layer]?.features ?? [])
          .filter(({ tags }) => belongs(tags ?? {}))
          .flatMap(linesOf)
          .map((points) =>
            pathOf(
              points.map(([x, y]) => [left + (x / TILE_EXTENT) * tilePx, top + (y / TILE_EXTENT) * tilePx]),
            ),
          ),
      );
      return paths.length ? `<path d="${paths.join('')}" ${attributes}/>` : '';
    })
    .join('');
}

const MAX_NAMES = 7;
const LINE_PX = 12;

/** The names of the highest hills in the picture, as far as there is room. */
function drawNames(frame: Frame, palette: Palette) {
  const taken: [x: number, y: number, halfWidth: number][] = [];
  const names = [...knownHills()]
    .sort((a, b) => b.metres - a.metres)
    .flatMap(({ name, position }) => {
      const [x, y] = inFrame(frame, position);
      const halfWidth = name.length * 2.9 + 4;
      const fits =
        x > halfWidth && x < frame.width - halfWidth && y > LINE_PX && y < frame.height - 2 * LINE_PX;
      const isFree = taken.every(
        ([atX, atY, half]) => Math.abs(atY - y) > 2 * LINE_PX || Math.abs(atX - x) > half + halfWidth,
      );
      if (!fits || !isFree || taken.length === MAX_NAMES) return [];
      taken.push([x, y, halfWidth]);
      const text = `<text x="${px(x)}" y="${px(y + 13)}"`;
      return `<path d="M${px(x - 4)} ${px(y + 3)}l4 -7l4 7z" fill="${palette.text}"/>
        ${text} stroke="${palette.halo}" stroke-width="2.5" stroke-linejoin="round">${name}</text>
        ${text} fill="${palette.text}">${name}</text>`;
    });
  return `<g font-family="Outfit" font-size="10.5" text-anchor="middle">${names.join('')}</g>`;
}

function inFrame({ left, top, worldPx }: Frame, place: Position): [number, number] {
  const [x, y] = onMap(place);
  return [x * worldPx - left, y * worldPx - top];
}

/** Leaves out points that are less than a pixel away from the previous one. */
function thin(points: [number, number][]) {
  const line: [number, number][] = [];
  for (const [at, point] of points.entries()) {
    const last = line.at(-1);
    const isFar = !last || Math.hypot(point[0] - last[0], point[1] - last[1]) > 1;
    if (isFar || at === points.length - 1) line.push(point);
  }
  return line;
}

function drawRoute(frame: Frame, { sections, colour, hasArrows }: Route) {
  const lines = sections.map((points) => thin(points.map((place) => inFrame(frame, place))));
  const stroke = (width: number, paint: string) =>
    `<path d="${lines.map(pathOf).join('')}" fill="none" stroke="${paint}" stroke-width="${width}" stroke-linejoin="round" stroke-linecap="round"/>`;
  const end = ([x, y]: [number, number], paint: string) =>
    `<circle cx="${px(x)}" cy="${px(y)}" r="7" fill="${paint}"/><circle cx="${px(x)}" cy="${px(y)}" r="3" fill="#fff"/>`;
  return [
    stroke(7, 'rgba(17,24,39,0.75)'),
    stroke(4.5, colour),
    hasArrows ? lines.map(drawArrows).join('') : '',
    end(lines[0]![0]!, colour),
    end(lines.at(-1)!.at(-1)!, '#ef4444'),
  ].join('');
}

/** Arrows along the route, which show its direction. */
function drawArrows(line: [number, number][]) {
  const arrows: string[] = [];
  let walked = ARROW_SPACING_PX / 2;
  for (const [at, [x, y]] of line.slice(1).entries()) {
    const [fromX, fromY] = line[at]!;
    const length = Math.hypot(x - fromX, y - fromY);
    for (; walked < length; walked += ARROW_SPACING_PX) {
      const share = walked / length;
      const turn = (Math.atan2(y - fromY, x - fromX) * 180) / Math.PI;
      const place = `translate(${px(fromX + (x - fromX) * share)} ${px(fromY + (y - fromY) * share)}) rotate(${px(turn)})`;
      arrows.push(`<path d="M-3 -4.5L2.5 0L-3 4.5" transform="${place}"/>`);
    }
    walked -= length;
  }
  const strokes = ['stroke="rgba(17,24,39,0.92)" stroke-width="4"', 'stroke="#f8fafc" stroke-width="2"'];
  return strokes
    .map(
      (stroke) =>
        `<g fill="none" stroke-linecap="round" stroke-linejoin="round" ${stroke}>${arrows.join('')}</g>`,
    )
    .join('');
}
