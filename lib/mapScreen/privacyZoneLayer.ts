import type { Feature, FeatureCollection, Polygon } from 'geojson';
import { createStore } from 'zustand/vanilla';
import { ApiError } from '@/lib/api/client';
import { asObject } from '@/lib/api/read';
import { normalisePrivacyZones, type PrivacyZone } from '@/lib/maps/mapConfig';
import { fetchJsonAsUser } from '@/lib/session/asUser';
import { onAccountChange } from '@/lib/session/onAccountChange';
import { network } from '@/platform/network';

interface PrivacyZoneLayer {
  zones: PrivacyZone[];
  /** True once the zones are loaded, even if there are none. */
  isKnown: boolean;
  isLoading: boolean;
  error: string | null;
  notice: string | null;
}

const NOTHING: PrivacyZoneLayer = { zones: [], isKnown: false, isLoading: false, error: null, notice: null };

export const privacyZoneLayer = createStore<PrivacyZoneLayer>(() => NOTHING);

let request = new AbortController();

onAccountChange(() => {
  request.abort();
  privacyZoneLayer.setState(NOTHING, true);
});

/** Stops loading when the layer is switched off or the user leaves the map. Loaded zones are kept for the next time. */
export function cancelPrivacyZoneLoad() {
  request.abort();
  privacyZoneLayer.setState({ isLoading: false });
}

export async function loadPrivacyZones() {
  request.abort();
  request = new AbortController();
  const { signal } = request;
  if (!network.isOnline()) {
    const notice = privacyZoneLayer.getState().isKnown
      ? 'Offline — showing last loaded privacy zones. Connect to refresh.'
      : 'Offline — connect to load your privacy-zone outlines.';
    return privacyZoneLayer.setState({ isLoading: false, error: null, notice });
  }
  privacyZoneLayer.setState({ isLoading: true, error: null, notice: null });
  try {
    const { zones } = asObject(await fetchJsonAsUser('/account/privacy-zones', { signal, timeoutMs: 8000 }));
    if (!Array.isArray(zones)) throw new Error('The service sent no zones');
    if (signal.aborted) return;
    privacyZoneLayer.setState({ ...NOTHING, zones: normalisePrivacyZones(zones), isKnown: true });
  } catch (error) {
    if (signal.aborted) return;
    // If the service refuses access, the zones on the map disappear too.
    const isRefused = error instanceof ApiError && (error.status === 401 || error.status === 403);
    privacyZoneLayer.setState({
      ...(isRefused && NOTHING),
      isLoading: false,
      error: 'Could not load privacy zones. Try again.',
    });
  }
}

const SIDES = 32;
const METRES_PER_DEGREE = 111_320;

function outlineOf({ id, label, lat, lng, radiusMetres }: PrivacyZone): Feature<Polygon> {
  const high = radiusMetres / METRES_PER_DEGREE;
  const wide = high / Math.max(0.1, Math.cos((lat * Math.PI) / 180));
  const ring = Array.from({ length: SIDES + 1 }, (_, side) => {
    const angle = ((side % SIDES) / SIDES) * 2 * Math.PI;
    return [lng + Math.cos(angle) * wide, lat + Math.sin(angle) * high];
  });
  return { type: 'Feature', properties: { id, label }, geometry: { type: 'Polygon', coordinates: [ring] } };
}

export const privacyZoneOutlines = (zones: readonly PrivacyZone[]): FeatureCollection => ({
  type: 'FeatureCollection',
  features: zones.map(outlineOf),
});
