import type { Map as MapLibreMap, RasterTileSource, StyleSpecification, VectorTileSource } from 'maplibre-gl';
import { createLastPicture } from './mapView.lastPicture';

const withoutTiles = (style: string) => style.replace(/"tiles":\[[^\]]*\]/g, '');

/** Before the first style, and while one without a map in it holds its place. */
const isEmpty = (style: string) => style === '' || style.includes('"sources":{}');

/** Gives the sources on the map the style's tile addresses; false while one of them isn't there yet. */
function moveTiles(map: MapLibreMap, { sources }: StyleSpecification): boolean {
  for (const [id, source] of Object.entries(sources)) {
    if (!('tiles' in source) || !source.tiles) continue;
    const drawn = map.getSource<VectorTileSource | RasterTileSource>(id);
    if (!drawn) return false;
    drawn.setTiles(source.tiles);
  }
  return true;
}

/**
 * Sets a map's style, given by its address or as JSON. At the edge of a saved area only the tile addresses change:
 * what is drawn then stays until the new tiles are there, where a new style would begin with an empty map.
 */
export function createStyleSetter(map: MapLibreMap, onNewStyle: () => void, askForMissingTiles: () => void) {
  const keepPicture = createLastPicture(map);
  let before = '';
  return (style: string) => {
    const wasEmpty = isEmpty(before);
    const isMove = style.startsWith('{') && withoutTiles(style) === withoutTiles(before);
    before = style;
    if (isMove && moveTiles(map, JSON.parse(style))) return askForMissingTiles();
    if (!wasEmpty) keepPicture();
    onNewStyle();
    map.setStyle(style.startsWith('{') ? JSON.parse(style) : style, { diff: false });
  };
}
