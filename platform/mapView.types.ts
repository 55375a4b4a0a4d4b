import type { Feature, FeatureCollection } from 'geojson';
import type { GeoJSONSourceSpecification, LayerSpecification } from 'maplibre-gl';
import type { ReactElement, ReactNode, Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export type { ExpressionSpecification as MapExpression, FilterSpecification as MapFilter } from 'maplibre-gl';

export type MapPosition = [longitude: number, latitude: number];
export type MapBounds = [west: number, south: number, east: number, north: number];
/** Pixels from the view's top left corner. */
export type MapPoint = [x: number, y: number];
export type MapPadding = { top?: number; right?: number; bottom?: number; left?: number };

/** What the camera sees. */
export interface MapRegion {
  center: MapPosition;
  zoom: number;
  /** Degrees clockwise from north. */
  bearing: number;
  bounds: MapBounds;
}

export interface MapRegionChange extends MapRegion {
  /** The user's finger moved the map, not the app. */
  byUser: boolean;
}

export interface MapPress {
  lngLat: MapPosition;
  point: MapPoint;
}

export interface MapFeaturePress extends MapPress {
  /** The source's features within reach of the finger, the topmost first. */
  features: Feature[];
}

export interface MapGestures {
  pan: boolean;
  zoom: boolean;
  doubleTapZoom: boolean;
  rotate: boolean;
  pitch: boolean;
}

export interface CameraMove {
  center?: MapPosition;
  zoom?: number;
  bearing?: number;
  /** Degrees from looking straight down. */
  pitch?: number;
  /** 0 jumps. */
  durationMs?: number;
  /** Flying zooms out on the way to a distant place. */
  fly?: boolean;
}

export interface MapHandle {
  move(to: CameraMove): void;
  /** Shows all of the box, from straight above: a tilted map leaves less room than it seems to. */
  fitBounds(bounds: MapBounds, options?: { padding?: MapPadding; durationMs?: number; fly?: boolean }): void;
  /** Brings a place up when it lies below this share of the view's height, however the map is turned. */
  keepAbove(place: MapPosition, share: number): Promise<void>;
  /** These reject while the map is still loading. */
  region(): Promise<MapRegion>;
}

export interface MapViewProps {
  /** An address, or a document of the MapLibre style specification; one with the same content isn't loaded again. */
  mapStyle: string | object;
  initialView: { center: MapPosition; zoom: number } | { bounds: MapBounds; padding?: MapPadding };
  minZoom?: number;
  maxZoom?: number;
  /** The camera can't leave this box. */
  maxBounds?: MapBounds;
  /** All on unless switched off. */
  gestures?: Partial<MapGestures>;
  /** Where a turned map shows north, below the phone's own bars. A press on it turns the map back. */
  compass?: { top: number; right: number };
  /** Marks where the user is, once the location permission is granted. */
  showsUser?: boolean;
  /** Pictures for symbol layers by name: an address or a required file. */
  images?: Record<string, string | number>;
  /**
   * The ids of the sources from the bottom up. A source that is named here keeps its place whenever it comes or changes;
   * others lie above all of these in the order of their arrival. It can't change while the map is shown.
   */
  order?: readonly string[];
  /** Android: lets the map fade and lie below other views, at some cost of speed. */
  asTexture?: boolean;
  onPress?: (press: MapPress) => void;
  onLongPress?: (press: MapPress) => void;
  onRegionWillChange?: (region: MapRegionChange) => void;
  onRegionIsChanging?: (region: MapRegionChange) => void;
  onRegionDidChange?: (region: MapRegionChange) => void;
  /** The style can't be had, or this device can't draw maps. */
  onLoadFailure?: () => void;
  /** Everything in view is drawn. */
  onRendered?: () => void;
  style?: StyleProp<ViewStyle>;
  'aria-label'?: string;
  /** `MapSource`s, and `MapMarker`s above them all. */
  children?: ReactNode;
  ref?: Ref<MapHandle>;
}

type WithoutSource<Layer> = Layer extends { source: string } ? Omit<Layer, 'source' | 'source-layer'> : never;

/** A layer of the style specification; it draws the source that it is handed to. */
export type MapLayer = WithoutSource<LayerSpecification>;

export interface MapSourceProps
  extends Pick<
    GeoJSONSourceSpecification,
    'cluster' | 'clusterRadius' | 'clusterMaxZoom' | 'clusterProperties'
  > {
  id: string;
  /** Features that were there before are told by identity: only new and missing ones cost anything. */
  data: FeatureCollection;
  layers: MapLayer[];
  /** A press that lands here doesn't reach the map's own `onPress`. */
  onPress?: (press: MapFeaturePress) => void;
}

export interface MapMarkerProps {
  /** Lies under the middle of the view. */
  position: MapPosition;
  /** What a screen reader says; a press doesn't reach the map's own `onPress`. */
  label: string;
  onPress?: () => void;
  children: ReactElement;
}
