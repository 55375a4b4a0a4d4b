import { Asset } from 'expo-asset';
import type { Map as MapLibreMap } from 'maplibre-gl';
import type { MapViewProps } from './mapView.types';

/** How fine the pictures are made: pixels to a point of what the map shows of them, or more. */
const PICTURE_DENSITY = 2.5;

/** Each tile of the map gets its own copy of every picture on it: pixels finer than the screen's only hold it up. */
async function fitToScreen(picture: ImageBitmap | HTMLImageElement) {
  const share = Math.min(1, devicePixelRatio / PICTURE_DENSITY);
  const fitted = await createImageBitmap(picture, {
    resizeWidth: Math.ceil(picture.width * share),
    resizeHeight: Math.ceil(picture.height * share),
    resizeQuality: 'high',
  });
  return { fitted, pixelRatio: fitted.width / picture.width };
}

/** Loads a picture when a layer first asks for it, also one that is named only later. */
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
