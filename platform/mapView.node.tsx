import { useImperativeHandle } from 'react';
import type {
  CameraMove,
  MapBounds,
  MapHandle,
  MapMarkerProps,
  MapRegion,
  MapSourceProps,
  MapViewProps,
} from './mapView.types';

/** The map on screen as a test wants it: its properties to fire events with, and where its camera was sent. */
export const shownMap = {
  props: null as MapViewProps | null,
  sources: new Map<string, MapSourceProps>(),
  moves: [] as (CameraMove | { bounds: MapBounds })[],
  region: { center: [-3.1, 54.5], zoom: 11, bearing: 0, bounds: [-3.2, 54.4, -3, 54.6] } as MapRegion,
};

const handle: MapHandle = {
  move: (to) => void shownMap.moves.push(to),
  fitBounds: (bounds) => void shownMap.moves.push({ bounds }),
  region: async () => shownMap.region,
  featuresAt: async () => [],
};

export function MapView(props: MapViewProps) {
  useImperativeHandle(props.ref, () => handle);
  shownMap.props = props;
  return props.children;
}

export function MapSource(props: MapSourceProps) {
  shownMap.sources.set(props.id, props);
  return null;
}

export const MapMarker = ({ children }: MapMarkerProps) => children;
