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
    picture = document.createElement('canvas');
    picture.width = canvas.width;
    picture.height = canvas.height;
    picture.style.cssText = 'position:absolute;inset:0;width:100%;height:100%;pointer-events:none';
    // Once it has been shown, what was drawn is no longer there to be copied.
    map.redraw();
    picture.getContext('2d')?.drawImage(canvas, 0, 0);
    canvas.after(picture);
  };
}
