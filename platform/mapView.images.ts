import { Asset } from 'expo-asset';
import type { Map as MapLibreMap } from 'maplibre-gl';
import type { MapViewProps } from './mapView.types';

/** Loads a picture when a layer first asks for it, also one that is named only later. */
export function createImages(map: MapLibreMap) {
  let images: MapViewProps['images'] = {};
  const missing = new Set<string>();

  async function load(name: string) {
    const image = images?.[name];
    if (!image) return void missing.add(name);
    missing.delete(name);
    const { data } = await map.loadImage(typeof image === 'string' ? image : Asset.fromModule(image).uri);
    if (!map.hasImage(name)) map.addImage(name, data);
  }
  map.setMissingStyleImageResolver(load);

  return (next: MapViewProps['images']) => {
    images = next;
    for (const name of missing) void load(name);
  };
}
