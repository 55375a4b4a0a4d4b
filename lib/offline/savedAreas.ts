import { API_URL } from '@/lib/api/address';
import { apiJson } from '@/lib/api/client';
import { asObject } from '@/lib/api/read';
import type { Bounds } from '@/lib/maps/geo';
import { type MapContent, writeRequiredOfflineMapCache } from '@/lib/maps/mapCache';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { requestOfflineMapNotificationPermission } from './downloadNotices';
import { deleteOfflineHills, downloadOfflineHills } from './offlineHills';
import { offlineMapDownloads } from './offlineMapDownloads';

const MIN_ZOOM = 7;
const MAX_ZOOM = 14;
const OFFLINE_TOKEN = /^[\w-]{32,512}$/;

export interface AreaRequest {
  label: string;
  bounds: Bounds;
  styleId: string;
}

/** The style's address for one saved area: its token opens the area's tiles without a session. */
async function openOfflineStyle(styleId: string): Promise<string> {
  const path = `/map-style/${encodeURIComponent(styleId)}/offline`;
  const session = await apiJson(`${path}-session`, {
    method: 'POST',
    token: await readSessionToken(),
    timeoutMs: 30_000,
    // A refused download must not end the session, and with it a walk that is being recorded.
    redirectOnUnauthorized: false,
  });
  const { offlineToken } = asObject(session);
  if (typeof offlineToken !== 'string' || !OFFLINE_TOKEN.test(offlineToken)) {
    throw new Error('Offline download session was invalid.');
  }
  return `${API_URL}${path}?offlineToken=${encodeURIComponent(offlineToken)}`;
}

/** Starts to save the map and the hill pages of an area; both go on by themselves. */
export async function saveArea({ label, bounds, styleId }: AreaRequest, { config, fells }: MapContent) {
  await writeRequiredOfflineMapCache(config, fells);
  // Without the permission there is no progress notice, and nothing else is missing.
  await requestOfflineMapNotificationPermission().catch(() => false);
  const [west, south, east, north] = bounds;
  const slug = label
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, '-')
    .replace(/^-|-$/g, '');
  const name = `scarrowden-${slug}-${Date.now()}`;
  const isStarted = await offlineMapDownloads.start({
    name,
    label,
    styleURL: await openOfflineStyle(styleId),
    bounds: [
      [east, north],
      [west, south],
    ],
    minZoom: MIN_ZOOM,
    maxZoom: MAX_ZOOM,
    styleId,
  });
  // A failure stays with the pages, which can be resumed; the map is saved all the same.
  if (isStarted) downloadOfflineHills({ name, bounds, catalogue: fells, photos: false }).catch(() => {});
}

export async function removeSavedArea(name: string) {
  await offlineMapDownloads.delete(name);
  await deleteOfflineHills(name);
}
