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
  /** Whether the user moved the map, not the app. */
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
  /** 0 moves without an animation. */
  durationMs?: number;
  /** Flying zooms out on the way to a distant place. */
  fly?: boolean;
}

export interface MapHandle {
  move(to: CameraMove): void;
  /** Shows the whole box. Looks straight down, because a tilted map has less space than it seems. */
  fitBounds(bounds: MapBounds, options?: { padding?: MapPadding; durationMs?: number; fly?: boolean }): void;
  /** Moves the map up if the place is below this share of the view's height. The map may be rotated. */
  keepAbove(place: MapPosition, share: number): Promise<void>;
  /** Rejects while the map is still loading, as `keepAbove` does. */
  region(): Promise<MapRegion>;
}

export interface MapViewProps {
  /** The address of a MapLibre style, or its content. A style with the same content isn't loaded again. */
  mapStyle: string | object;
  initialView: { center: MapPosition; zoom: number } | { bounds: MapBounds; padding?: MapPadding };
  minZoom?: number;
  maxZoom?: number;
  /** The camera can't leave this box. */
  maxBounds?: MapBounds;
  /** All are on by default. */
  gestures?: Partial<MapGestures>;
  /**
   * The place of the compass, which appears when the map is rotated. `top` is measured from below the status
   * bar. Pressing the compass turns the map north.
   */
  compass?: { top: number; right: number };
  /** Marks where the user is, once the location permission is granted. */
  showsUser?: boolean;
  /** Icons for symbol layers, by name. Each is an address, or an imported file. */
  images?: Record<string, string | number>;
  /**
   * The ids of sources, from bottom to top. A source that is listed here always keeps its place. All others
   * go on top of these, in the order in which they are added. The list can't change while the map is shown.
   */
  order?: readonly string[];
  /** Android only. The map can then fade and lie below other views, but it is slower. */
  asTexture?: boolean;
  onPress?: (press: MapPress) => void;
  onLongPress?: (press: MapPress) => void;
  onRegionWillChange?: (region: MapRegionChange) => void;
  onRegionIsChanging?: (region: MapRegionChange) => void;
  onRegionDidChange?: (region: MapRegionChange) => void;
  /** Called if the style can't be loaded. */
  onLoadFailure?: () => void;
  /** Called when everything in view is drawn. */
  onRendered?: () => void;
  style?: StyleProp<ViewStyle>;
  'aria-label'?: string;
  /** `MapSource`s and `MapMarker`s. Markers are always on top. */
  children?: ReactNode;
  ref?: Ref<MapHandle>;
}

type WithoutSource<Layer> = Layer extends { source: string } ? Omit<Layer, 'source' | 'source-layer'> : never;

/** A MapLibre style layer without its source. It draws the `MapSource` that it is passed to. */
export type MapLayer = WithoutSource<LayerSpecification>;

export interface MapSourceProps
  extends Pick<
    GeoJSONSourceSpecification,
    'cluster' | 'clusterRadius' | 'clusterMaxZoom' | 'clusterProperties'
  > {
  id: string;
  /** Features are compared by identity. To keep updates fast, reuse the objects that have not changed. */
  data: FeatureCollection;
  layers: MapLayer[];
  /** A press that lands here doesn't reach the map's own `onPress`. */
  onPress?: (press: MapFeaturePress) => void;
}

export interface MapMarkerProps {
  /** The center of the marker's content is at this position. */
  position: MapPosition;
  /** What screen readers say. */
  label: string;
  /** A press on the marker doesn't reach the map's own `onPress`. */
  onPress?: () => void;
  children: ReactElement;
}
