import type { Map as MapLibreMap } from 'maplibre-gl';

/**
 * A new style begins with an empty map, and on a slow line stays so for a while. Until it has drawn itself, or the map
 * moves, the last picture lies over it.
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
    // One style follows another: below the picture there is nothing newer yet.
    if (picture) return;
    const canvas = map.getCanvas();
    const copy = document.createElement('canvas');
    copy.width = canvas.width;
    copy.height = canvas.height;
    copy.style.cssText = 'position:absolute;inset:0;width:100%;height:100%;pointer-events:none';
    // Once it has been shown, what was drawn is no longer there to be copied. A map at rest says "idle" at once.
    map.redraw();
    copy.getContext('2d')?.drawImage(canvas, 0, 0);
    canvas.after(copy);
    picture = copy;
  };
}
