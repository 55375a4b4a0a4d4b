import {
  Camera,
  type CameraRef,
  GeoJSONSource,
  Images,
  Layer,
  type LayerProps,
  type MapProps,
  type MapRef,
  Map as NativeMap,
  NativeUserLocation,
  type ViewStateChangeEvent,
} from '@maplibre/maplibre-react-native';
import { useImperativeHandle, useRef } from 'react';
import type { NativeSyntheticEvent } from 'react-native';
import type { MapRegionChange, MapSourceProps, MapViewProps } from './mapView.types';

const onRegion =
  (listener?: (region: MapRegionChange) => void) =>
  ({ nativeEvent }: NativeSyntheticEvent<ViewStateChangeEvent>) =>
    listener?.({ ...nativeEvent, byUser: nativeEvent.userInteraction });

export function MapView({
  mapStyle,
  initialView,
  minZoom,
  maxZoom,
  maxBounds,
  gestures = {},
  compass = false,
  showsUser,
  images,
  asTexture,
  onPress,
  onLongPress,
  onRegionWillChange,
  onRegionIsChanging,
  onRegionDidChange,
  onStyleLoaded,
  onLoadFailure,
  onRendered,
  style,
  accessibilityLabel,
  children,
  ref,
}: MapViewProps) {
  const map = useRef<MapRef>(null);
  const camera = useRef<CameraRef>(null);

  useImperativeHandle(ref, () => ({
    move: ({ durationMs = 0, fly, ...stop }) =>
      void camera.current?.setStop({ ...stop, duration: durationMs, easing: fly ? 'fly' : 'ease' }),
    fitBounds: (bounds, { padding, durationMs = 0 } = {}) =>
      camera.current?.fitBounds(bounds, { padding, duration: durationMs, easing: 'ease' }),
    region: async () => map.current!.getViewState(),
    featuresAt: async (place, layers) =>
      place
        ? map.current!.queryRenderedFeatures(place, { layers })
        : map.current!.queryRenderedFeatures({ layers }),
  }));

  return (
    <NativeMap
      ref={map}
      mapStyle={mapStyle as MapProps['mapStyle']}
      style={style}
      accessibilityLabel={accessibilityLabel}
      androidView={asTexture ? 'texture' : 'surface'}
      dragPan={gestures.pan ?? true}
      touchZoom={gestures.zoom ?? true}
      doubleTapZoom={gestures.doubleTapZoom ?? true}
      doubleTapHoldZoom={gestures.doubleTapZoom ?? true}
      touchRotate={gestures.rotate ?? true}
      touchPitch={gestures.pitch ?? true}
      compass={compass}
      compassPosition={{ top: 12, right: 12 }}
      attribution={false}
      logo={false}
      onPress={({ nativeEvent }) => onPress?.(nativeEvent)}
      onLongPress={({ nativeEvent }) => onLongPress?.(nativeEvent)}
      onRegionWillChange={onRegionWillChange && onRegion(onRegionWillChange)}
      onRegionIsChanging={onRegionIsChanging && onRegion(onRegionIsChanging)}
      onRegionDidChange={onRegionDidChange && onRegion(onRegionDidChange)}
      onDidFinishLoadingStyle={onStyleLoaded && (() => onStyleLoaded())}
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
      {children}
    </NativeMap>
  );
}

export function MapSource({ layers, onPress, ...source }: MapSourceProps) {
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
      {layers.map(({ aboveId, ...layer }) => (
        <Layer key={layer.id} {...(layer as LayerProps)} afterId={aboveId} />
      ))}
    </GeoJSONSource>
  );
}
