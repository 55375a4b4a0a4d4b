import { Asset } from 'expo-asset';
import type { Map as MapLibreMap } from 'maplibre-gl';
import type { MapViewProps } from './mapView.types';

/** Resolution of the icon files: pixels per point at the size at which the map shows them. Some are finer. */
const PICTURE_DENSITY = 2.5;

/**
 * Scales an icon down to the screen's resolution. Every map tile gets its own copy of each icon on it, so
 * extra pixels would only slow the map down.
 */
async function fitToScreen(picture: ImageBitmap | HTMLImageElement) {
  const share = Math.min(1, devicePixelRatio / PICTURE_DENSITY);
  const fitted = await createImageBitmap(picture, {
    resizeWidth: Math.ceil(picture.width * share),
    resizeHeight: Math.ceil(picture.height * share),
    resizeQuality: 'high',
  });
  return { fitted, pixelRatio: fitted.width / picture.width };
}

/** Loads each icon when a layer first needs it, or later, once the app has named a file for it. */
export function createImages(map: MapLibreMap) {
  let images: MapViewProps['images'] = {};
  const missing = new Set<string>();

  async function load(name: string) {
    const image = images?.[name];
    if (!image) return void missing.add(name);
    missing.delete(name);
    const { data } = await map.loadImage(typeof image === 'string' ? image : Asset.fromModule(image).uri);
    const { fitted, pixelRatio } = await fitToScreen(data);
    if (!map.hasImage(name)) map.addImage(name, fitted, { pixelRatio });
  }
  map.setMissingStyleImageResolver(load);

  return (next: MapViewProps['images']) => {
    images = next;
    for (const name of missing) void load(name);
  };
}
