import type { Map as MapLibreMap } from 'maplibre-gl';

/**
 * A new style starts with an empty map, which can stay empty for a while on a slow connection. So a copy of
 * the last picture covers the map until the new style is drawn, or the map moves.
 */
export function createLastPicture(map: MapLibreMap) {
  let picture: HTMLCanvasElement | null = null;
  const remove = () => {
    picture?.remove();
    picture = null;
  };
  map.on('idle', remove);
  map.on('movestart', remove);
  return () => {
    // The style has changed again before the last one was drawn. The picture that is already there stays.
    if (picture) return;
    const canvas = map.getCanvas();
    const copy = document.createElement('canvas');
    copy.width = canvas.width;
    copy.height = canvas.height;
    copy.style.cssText = 'position:absolute;inset:0;width:100%;height:100%;pointer-events:none';
    // The browser clears the canvas after showing it, so the map must be drawn again to be copied. This may
    // trigger "idle" at once, which is why `picture` is set last.
    map.redraw();
    copy.getContext('2d')?.drawImage(canvas, 0, 0);
    canvas.after(copy);
    picture = copy;
  };
}
