import type { Marker } from 'maplibre-gl';
import { use, useEffect, useState } from 'react';
import { createPortal } from 'react-dom';
import { Pressable, View } from 'react-native';
import { createTapCheck } from './doubleTap';
import { MapContext } from './mapView.context';
import type { MapMarkerProps } from './mapView.types';

export function MapMarker({ position, label, onPress, children }: MapMarkerProps) {
  const { shown } = use(MapContext)!;
  const [element] = useState(() => document.createElement('div'));
  const [marker, setMarker] = useState<Marker>();
  const [isMeant] = useState(createTapCheck);
  const [lng, lat] = position;

  useEffect(() => {
    if (!shown) return;
    const created = new shown.library.Marker({ element });
    setMarker(created);
    return () => void created.remove();
  }, [shown, element]);

  useEffect(() => {
    if (!marker || !shown) return;
    marker.setLngLat([lng, lat]).addTo(shown.map);
    // MapLibre makes the element a button called "Map marker". But the content has its own role and label.
    element.removeAttribute('role');
    element.removeAttribute('aria-label');
    element.removeAttribute('tabindex');
  }, [marker, shown, element, lng, lat]);

  return createPortal(
    onPress ? (
      <Pressable
        role="button"
        aria-label={label}
        onPress={(event) => isMeant(event.nativeEvent, event.currentTarget) && onPress()}
      >
        {children}
      </Pressable>
    ) : (
      <View role="img" aria-label={label} style={{ pointerEvents: 'none' }}>
        {children}
      </View>
    ),
    element,
  );
}
