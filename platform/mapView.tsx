import {
  Camera,
  type CameraRef,
  GeoJSONSource,
  Images,
  Layer,
  type LayerProps,
  type MapProps,
  type MapRef,
  Marker,
  Map as NativeMap,
  NativeUserLocation,
  type ViewState,
  type ViewStateChangeEvent,
} from '@maplibre/maplibre-react-native';
import { createContext, use, useImperativeHandle, useRef } from 'react';
import { type NativeSyntheticEvent, View } from 'react-native';
import type {
  MapMarkerProps,
  MapRegion,
  MapRegionChange,
  MapSourceProps,
  MapViewProps,
} from './mapView.types';

const NO_FEATURES = { type: 'FeatureCollection' as const, features: [] };

const OrderContext = createContext<readonly string[]>([]);

/**
 * The id of an invisible layer that marks the top of a source's place. It is needed because the native map
 * can only insert a layer below another one.
 */
const edgeOf = (sourceId: string) => `edge-of-${sourceId}`;

const RADIAN = Math.PI / 180;
const northing = (latitude: number) => Math.asinh(Math.tan(latitude * RADIAN));

/**
 * Calculates the center from the bounds. After a fit with padding, the native camera reports the center of
 * the area inside the padding instead.
 */
function regionOf({ zoom, bearing, bounds }: ViewState): MapRegion {
  const [west, south, east, north] = bounds;
  const latitude = Math.atan(Math.sinh((northing(south) + northing(north)) / 2)) / RADIAN;
  return { center: [(west + east) / 2, latitude], zoom, bearing, bounds };
}

const onRegion =
  (listener?: (region: MapRegionChange) => void) =>
  ({ nativeEvent }: NativeSyntheticEvent<ViewStateChangeEvent>) =>
    listener?.({ ...regionOf(nativeEvent), byUser: nativeEvent.userInteraction });

export function MapView({
  mapStyle,
  initialView,
  minZoom,
  maxZoom,
  maxBounds,
  gestures = {},
  compass,
  showsUser,
  images,
  order = [],
  asTexture,
  onPress,
  onLongPress,
  onRegionWillChange,
  onRegionIsChanging,
  onRegionDidChange,
  onLoadFailure,
  onRendered,
  style,
  'aria-label': label,
  children,
  ref,
}: MapViewProps) {
  const map = useRef<MapRef>(null);
  const camera = useRef<CameraRef>(null);
  const size = useRef({ width: 0, height: 0 });

  useImperativeHandle(ref, () => ({
    move: ({ durationMs = 0, fly, ...stop }) =>
      void camera.current?.setStop({ ...stop, duration: durationMs, easing: fly ? 'fly' : 'ease' }),
    fitBounds: (bounds, { padding, durationMs = 0, fly } = {}) =>
      camera.current?.fitBounds(bounds, {
        padding,
        pitch: 0,
        duration: durationMs,
        easing: fly ? 'fly' : 'ease',
      }),
    async keepAbove(place, share) {
      const [x, y] = await map.current!.project(place);
      const { width, height } = size.current;
      if (y <= height * share) return;
      // The camera centers a place in the area inside the padding. So this chooses the padding to fit.
      const room = (at: number, length: number) => [
        Math.max(0, 2 * at - length),
        Math.max(0, length - 2 * at),
      ];
      const [[left, right], [top, bottom]] = [room(x, width), room(height * share, height)];
      camera.current?.easeTo({ center: place, padding: { top, right, bottom, left }, duration: 300 });
    },
    region: async () => regionOf(await map.current!.getViewState()),
  }));

  return (
    <NativeMap
      ref={map}
      mapStyle={mapStyle as MapProps['mapStyle']}
      style={style}
      accessibilityLabel={label}
      androidView={asTexture ? 'texture' : 'surface'}
      dragPan={gestures.pan ?? true}
      touchZoom={gestures.zoom ?? true}
      doubleTapZoom={gestures.doubleTapZoom ?? true}
      doubleTapHoldZoom={gestures.doubleTapZoom ?? true}
      touchRotate={gestures.rotate ?? true}
      touchPitch={gestures.pitch ?? true}
      compass={compass !== undefined}
      compassPosition={compass}
      attribution={false}
      logo={false}
      preferredFramesPerSecond={60}
      onLayout={({ nativeEvent }) => {
        size.current = nativeEvent.layout;
      }}
      onPress={({ nativeEvent }) => onPress?.(nativeEvent)}
      onLongPress={({ nativeEvent }) => onLongPress?.(nativeEvent)}
      onRegionWillChange={onRegionWillChange && onRegion(onRegionWillChange)}
      onRegionIsChanging={onRegionIsChanging && onRegion(onRegionIsChanging)}
      onRegionDidChange={onRegionDidChange && onRegion(onRegionDidChange)}
      onDidFailLoadingMap={onLoadFailure && (() => onLoadFailure())}
      onDidFinishRenderingMapFully={onRendered && (() => onRendered())}
    >
      <Camera
        ref={camera}
        initialViewState={initialView}
        minZoom={minZoom}
        maxZoom={maxZoom}
        maxBounds={maxBounds}
      />
      {images && <Images images={images} />}
      {showsUser && <NativeUserLocation mode="heading" />}
      {order.length > 0 && (
        <GeoJSONSource id="edges" data={NO_FEATURES}>
          {order.map((id) => (
            <Layer key={id} id={edgeOf(id)} type="circle" layout={{ visibility: 'none' }} />
          ))}
        </GeoJSONSource>
      )}
      <OrderContext value={order}>{children}</OrderContext>
    </NativeMap>
  );
}

export function MapSource({ layers, onPress, ...source }: MapSourceProps) {
  const beforeId = use(OrderContext).includes(source.id) ? edgeOf(source.id) : undefined;
  return (
    <GeoJSONSource
      {...source}
      onPress={
        onPress &&
        ((event) => {
          event.stopPropagation();
          onPress(event.nativeEvent);
        })
      }
    >
      {layers.map((layer) => (
        <Layer key={layer.id} {...(layer as LayerProps)} beforeId={beforeId} />
      ))}
    </GeoJSONSource>
  );
}

export function MapMarker({ position, label, onPress, children }: MapMarkerProps) {
  return (
    <Marker
      lngLat={position}
      onPress={
        onPress &&
        ((event) => {
          event.stopPropagation();
          onPress();
        })
      }
    >
      <View accessible role={onPress ? 'button' : 'img'} aria-label={label} onAccessibilityTap={onPress}>
        {children}
      </View>
    </Marker>
  );
}
