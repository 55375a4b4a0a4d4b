import type { SpriteSpecification, StyleSpecification } from 'maplibre-gl';
import type { OfflinePackRequest } from './offlinePacks.types';

/**
 * Character ranges for the languages of Britain and Ireland, punctuation and arrows. The browser draws all
 * other characters with its own fonts.
 */
const GLYPH_RANGES = ['0-255', '256-511', '7680-7935', '8192-8447', '8448-8703'];

interface Tiles {
  tiles: string[];
  minzoom?: number;
  maxzoom?: number;
  scheme?: string;
  tileSize?: number;
}

/** The tiles of one source that cover the area at one zoom. */
interface TileBlock {
  source: Tiles;
  z: number;
  left: number;
  top: number;
  columns: number;
  rows: number;
}

const tileX = (longitude: number, z: number) =>
  Math.min(2 ** z - 1, Math.max(0, Math.floor(((longitude + 180) / 360) * 2 ** z)));

function tileY(latitude: number, z: number) {
  const sine = Math.sin((latitude * Math.PI) / 180);
  const share = 0.5 - Math.log((1 + sine) / (1 - sine)) / (4 * Math.PI);
  return Math.min(2 ** z - 1, Math.max(0, Math.floor(share * 2 ** z)));
}

function blocksOf(source: Tiles, isRaster: boolean, { bounds, minZoom, maxZoom }: OfflinePackRequest) {
  const [west, south, east, north] = bounds;
  // The map's own tiles are 512 pixels wide. For image tiles of half that size, it loads the next zoom level.
  const shift = isRaster ? Math.log2(512 / (source.tileSize ?? 512)) : 0;
  const last = Math.min(Math.floor(maxZoom + shift), source.maxzoom ?? 22);
  const first = Math.min(Math.max(Math.floor(minZoom + shift), source.minzoom ?? 0), last);
  return Array.from({ length: last - first + 1 }, (_, step): TileBlock => {
    const z = first + step;
    const [left, top] = [tileX(west, z), tileY(north, z)];
    return { source, z, left, top, columns: tileX(east, z) - left + 1, rows: tileY(south, z) - top + 1 };
  });
}

// Only replaces text, exactly as the map does: the map finds a saved tile by its address.
function tileAddress({ source: { tiles, scheme }, z, left, top, columns }: TileBlock, index: number) {
  const x = left + (index % columns);
  const y = top + Math.floor(index / columns);
  return tiles[(x + y) % tiles.length]!.replaceAll('{z}', String(z))
    .replaceAll('{x}', String(x))
    .replaceAll('{y}', String(scheme === 'tms' ? 2 ** z - y - 1 : y))
    .replaceAll('{ratio}', devicePixelRatio > 1 ? '@2x' : '');
}

const spriteAddresses = (sprite: SpriteSpecification = []) =>
  (typeof sprite === 'string' ? [sprite] : sprite.map(({ url }) => url)).flatMap((address) =>
    ['.json', '.png'].map((ending) =>
      address.replace(/(?=\?)|$/, (devicePixelRatio > 1 ? '@2x' : '') + ending),
    ),
  );

const fontStacks = ({ layers }: StyleSpecification) =>
  new Set(
    layers.flatMap((layer) => {
      const fonts = layer.type === 'symbol' ? layer.layout?.['text-font'] : undefined;
      return Array.isArray(fonts) ? fonts.join(',') : [];
    }),
  );

export interface PackResources {
  total: number;
  tiles: number;
  /** Part of the addresses. Their order never changes, so a download can continue where it stopped. */
  slice(start: number, count: number): { address: string; isTile: boolean }[];
}

/** Lists all files that a map needs to draw the area in this style. */
export async function packResources(
  request: OfflinePackRequest,
  readJson: (address: string) => Promise<unknown>,
): Promise<PackResources> {
  const style = (await readJson(request.styleURL)) as StyleSpecification;
  const files = [request.styleURL, ...spriteAddresses(style.sprite)];
  for (const fonts of style.glyphs ? fontStacks(style) : []) {
    files.push(
      ...GLYPH_RANGES.map((range) => style.glyphs!.replace('{fontstack}', fonts).replace('{range}', range)),
    );
  }

  const blocks: TileBlock[] = [];
  for (const source of Object.values(style.sources)) {
    if (source.type === 'geojson' && typeof source.data === 'string') files.push(source.data);
    if (source.type !== 'vector' && source.type !== 'raster' && source.type !== 'raster-dem') continue;
    const described = source.url ? ((await readJson(source.url)) as Tiles) : undefined;
    if (source.url) files.push(source.url);
    const tiles = { ...described, ...source } as Tiles;
    if (tiles.tiles?.length) blocks.push(...blocksOf(tiles, source.type !== 'vector', request));
  }
  blocks.sort((a, b) => a.z - b.z);

  const tiles = blocks.reduce((sum, { columns, rows }) => sum + columns * rows, 0);
  return {
    total: files.length + tiles,
    tiles,
    slice(start, count) {
      const found = files.slice(start, start + count).map((address) => ({ address, isTile: false }));
      let before = files.length;
      for (const block of blocks) {
        const size = block.columns * block.rows;
        for (let at = start + found.length; found.length < count && at < before + size; at++) {
          found.push({ address: tileAddress(block, at - before), isTile: true });
        }
        before += size;
      }
      return found;
    },
  };
}
