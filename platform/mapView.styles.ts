import type { Map as MapLibreMap, RasterTileSource, StyleSpecification, VectorTileSource } from 'maplibre-gl';
import { createLastPicture } from './mapView.lastPicture';

const withoutTiles = (style: string) => style.replace(/"tiles":\[[^\]]*\]/g, '');

/** Whether the map shows nothing: there is no style yet, or only a placeholder without sources. */
const isEmpty = (style: string) => style === '' || style.includes('"sources":{}');

/** Gives the map's sources the tile addresses of the style. Returns false if the map lacks a source. */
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
 * Returns a function that sets the map's style, given by its address or as JSON. At the edge of a saved area,
 * only the tile addresses change. Then the style stays and just its tiles are replaced, because a new style
 * would start with an empty map.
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
