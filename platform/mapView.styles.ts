import type { Map as MapLibreMap, RasterTileSource, StyleSpecification, VectorTileSource } from 'maplibre-gl';

const withoutTiles = (style: string) => style.replace(/"tiles":\[[^\]]*\]/g, '');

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
export function createStyleSetter(map: MapLibreMap, onNewStyle: () => void) {
  let before = '';
  return (style: string) => {
    const isMove = style.startsWith('{') && withoutTiles(style) === withoutTiles(before);
    before = style;
    if (isMove && moveTiles(map, JSON.parse(style))) return;
    onNewStyle();
    map.setStyle(style.startsWith('{') ? JSON.parse(style) : style, { diff: false });
  };
}
