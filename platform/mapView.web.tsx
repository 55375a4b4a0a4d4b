import type { Map as MapLibreMap, MapMouseEvent } from 'maplibre-gl';
import { type RefObject, use, useEffect, useImperativeHandle, useRef, useState } from 'react';
import { Text, View } from 'react-native';
import { location } from './location';
import { MapContext, type ShownMap } from './mapView.context';
import { createImages } from './mapView.images';
import { loadMapLibrary, type MapLibrary, requestStoredFirst } from './mapView.library';
import { retryMissingTiles } from './mapView.missingTiles';
import { createOverlays, type Overlays } from './mapView.overlays';
import { createStyleSetter } from './mapView.styles';
import type {
  MapGestures,
  MapPadding,
  MapPress,
  MapRegion,
  MapSourceProps,
  MapViewProps,
} from './mapView.types';

/** How far from the finger a feature can be and still count as pressed, in pixels. */
const TAP_RADIUS_PX = 22;

function regionOf(map: MapLibreMap): MapRegion {
  const bounds = map.getBounds();
  return {
    center: map.getCenter().toArray(),
    zoom: map.getZoom(),
    bearing: (map.getBearing() + 360) % 360,
    bounds: [bounds.getWest(), bounds.getSouth(), bounds.getEast(), bounds.getNorth()],
  };
}

const padded = (padding?: MapPadding) => ({ top: 0, right: 0, bottom: 0, left: 0, ...padding });

const pressOf = ({ lngLat, point }: MapMouseEvent): MapPress => ({
  lngLat: lngLat.toArray(),
  point: [point.x, point.y],
});

function passPress(map: MapLibreMap, overlays: Overlays, press: MapPress, onPress: MapViewProps['onPress']) {
  const [x, y] = press.point;
  const sources = overlays.pressable();
  const layers = sources.flatMap((source) => source.layers.map(({ id }) => id));
  // One query for all sources, because each query searches everything that is drawn there.
  const found = map.queryRenderedFeatures(
    [
      [x - TAP_RADIUS_PX, y - TAP_RADIUS_PX],
      [x + TAP_RADIUS_PX, y + TAP_RADIUS_PX],
    ],
    { layers: layers.filter((id) => map.getLayer(id)) },
  );
  for (const source of sources) {
    const features = found.filter((feature) => feature.source === source.id);
    if (features.length) return source.onPress?.({ ...press, features });
  }
  onPress?.(press);
}

function draw(
  library: MapLibrary,
  container: HTMLElement,
  props: RefObject<MapViewProps>,
  overlays: Overlays,
) {
  const { initialView, minZoom, maxZoom, maxBounds } = props.current;
  const map = new library.Map({
    container,
    ...('center' in initialView
      ? initialView
      : { bounds: initialView.bounds, fitBoundsOptions: { padding: padded(initialView.padding) } }),
    minZoom,
    maxZoom,
    maxBounds,
    locale: { 'NavigationControl.ResetBearing': 'Turn the map north' },
    attributionControl: false,
    transformRequest: requestStoredFirst,
  });

  let isStyleLoaded = false;
  map.on('styledataloading', () => {
    isStyleLoaded = false;
  });
  map.on('style.load', () => {
    isStyleLoaded = true;
    overlays.drawOn(map);
  });
  // A missing tile only leaves a gap. Without a style, there is no map at all.
  map.on('error', () => {
    if (!isStyleLoaded) props.current.onLoadFailure?.();
  });
  const setBusy = (isBusy: boolean) => container.setAttribute('aria-busy', String(isBusy));
  for (const event of ['movestart', 'dataloading'] as const) map.on(event, () => setBusy(true));
  map.on('idle', () => {
    setBusy(false);
    props.current.onRendered?.();
  });
  map.on('click', (event) => {
    // Markers are inside the map's element, but handle their presses themselves.
    if (event.originalEvent.target !== map.getCanvas()) return;
    passPress(map, overlays, pressOf(event), props.current.onPress);
  });
  // Browsers report a long press as a "contextmenu" event.
  map.on('contextmenu', (event) => props.current.onLongPress?.(pressOf(event)));

  const changes = {
    movestart: 'onRegionWillChange',
    move: 'onRegionIsChanging',
    moveend: 'onRegionDidChange',
  } as const;
  for (const [event, listener] of Object.entries(changes)) {
    map.on(event as keyof typeof changes, ({ originalEvent }) =>
      props.current[listener]?.({ ...regionOf(map), byUser: originalEvent !== undefined }),
    );
  }
  // Phones report where the map starts, so this does, too.
  map.once('load', () => props.current.onRegionDidChange?.({ ...regionOf(map), byUser: false }));
  return map;
}

function switchGestures(map: MapLibreMap, gestures: Partial<MapGestures> = {}) {
  const { pan = true, zoom = true, doubleTapZoom = true, rotate = true, pitch = true } = gestures;
  const set = (handler: { enable(): void; disable(): void }, isOn: boolean) =>
    isOn ? handler.enable() : handler.disable();
  set(map.dragPan, pan);
  set(map.scrollZoom, zoom);
  set(map.touchZoomRotate, zoom);
  if (rotate) map.touchZoomRotate.enableRotation();
  else map.touchZoomRotate.disableRotation();
  set(map.doubleClickZoom, zoom && doubleTapZoom);
  set(map.dragRotate, rotate);
  set(map.touchPitch, pitch);
}

function useUserMark(shown: ShownMap | undefined, isOn = false) {
  useEffect(() => {
    if (!shown || !isOn) return;
    const element = document.createElement('div');
    element.style.cssText =
      'width:18px;height:18px;border-radius:50%;background:#33b5e5;border:3px solid #fff;box-shadow:0 0 4px #0006;pointer-events:none';
    const mark = new shown.library.Marker({ element });
    const watching = location.watch(({ coords }) =>
      mark.setLngLat([coords.longitude, coords.latitude]).addTo(shown.map),
    );
    return () => {
      void watching.then((stop) => stop());
      mark.remove();
    };
  }, [shown, isOn]);
}

/** Shows a compass while the map is rotated, as phones do. */
function useCompass(shown: ShownMap | undefined, { top, right }: Partial<MapViewProps['compass']> = {}) {
  useEffect(() => {
    if (!shown || top === undefined) return;
    const { map, library } = shown;
    const control = new library.NavigationControl({ showZoom: false });
    const element = control.onAdd(map);
    element.style.cssText = `position:absolute;top:calc(env(safe-area-inset-top) + ${top}px);right:${right}px;border-radius:50%`;
    const button = element.querySelector('button')!;
    button.style.cssText = 'width:48px;height:48px;border-radius:50%';
    button.querySelector('span')!.style.backgroundSize = 'contain';
    const show = () => {
      element.hidden = Math.abs(map.getBearing()) <= 1;
    };
    show();
    map.on('rotate', show);
    map.getContainer().append(element);
    return () => {
      map.off('rotate', show);
      control.onRemove();
    };
  }, [shown, top, right]);
}

export function MapView(props: MapViewProps) {
  const { mapStyle, gestures, showsUser, compass, style, children, ref } = props;
  const { minZoom, maxZoom, images, order } = props;
  const container = useRef<HTMLDivElement>(null);
  const latest = useRef(props);
  const [overlays] = useState(() => createOverlays(order));
  const [shown, setShown] = useState<ShownMap>();
  const [isUnsupported, setIsUnsupported] = useState(false);
  const styleText = typeof mapStyle === 'string' ? mapStyle : JSON.stringify(mapStyle);

  useEffect(() => {
    latest.current = props;
  });

  useEffect(() => {
    let isGone = false;
    let map: MapLibreMap | undefined;
    loadMapLibrary()
      .then((library) => {
        if (isGone) return;
        map = draw(library, container.current!, latest, overlays);
        const setStyle = createStyleSetter(map, overlays.pause, retryMissingTiles(map));
        setShown({ map, library, setStyle, setImages: createImages(map) });
      })
      // Loading is retried until it succeeds, so the browser has no WebGL.
      .catch(() => setIsUnsupported(true));
    return () => {
      isGone = true;
      overlays.pause();
      map?.remove();
    };
  }, [overlays]);

  useEffect(() => shown?.setImages(images), [shown, images]);
  useEffect(() => shown?.setStyle(styleText), [shown, styleText]);
  useEffect(() => void shown?.map.setMinZoom(minZoom).setMaxZoom(maxZoom), [shown, minZoom, maxZoom]);

  useEffect(() => {
    if (shown) switchGestures(shown.map, gestures);
  }, [shown, gestures]);

  useUserMark(shown, showsUser);
  useCompass(shown, compass);

  useImperativeHandle(ref, () => ({
    move({ durationMs = 0, fly, ...to }) {
      if (fly) shown?.map.flyTo({ ...to, duration: durationMs });
      else shown?.map.easeTo({ ...to, duration: durationMs });
    },
    fitBounds(bounds, { padding, durationMs = 0, fly = false } = {}) {
      // Keeps the map's rotation, as phones do.
      const bearing = shown?.map.getBearing();
      shown?.map.fitBounds(bounds, {
        padding: padded(padding),
        bearing,
        pitch: 0,
        duration: durationMs,
        linear: !fly,
      });
    },
    async keepAbove(place, share) {
      const { clientWidth, clientHeight } = shown!.map.getContainer();
      const { x, y } = shown!.map.project(place);
      const lowest = clientHeight * share;
      const offset: [number, number] = [x - clientWidth / 2, lowest - clientHeight / 2];
      if (y > lowest) shown!.map.easeTo({ center: place, offset, duration: 300 });
    },
    region: async () => regionOf(shown!.map),
  }));

  return (
    <View style={style} aria-label={props['aria-label']}>
      <div ref={container} style={{ position: 'absolute', inset: 0 }} />
      {isUnsupported && (
        <Text
          style={{
            margin: 'auto',
            padding: 16,
            color: '#fff',
            fontFamily: 'Outfit_400Regular',
            fontSize: 15,
            textAlign: 'center',
          }}
        >
          This browser can’t show maps. Check that its hardware acceleration is on.
        </Text>
      )}
      <MapContext value={{ overlays, shown }}>{children}</MapContext>
    </View>
  );
}

export function MapSource(props: MapSourceProps) {
  const { overlays } = use(MapContext)!;
  const { id } = props;
  useEffect(() => overlays.show(props));
  useEffect(() => () => overlays.hide(id), [overlays, id]);
  return null;
}

export { MapMarker } from './mapMarker.web';
