import { webApi } from '@/lib/api/address';
import { jsonBody } from '@/lib/api/client';
import { asObject } from '@/lib/api/read';
import { fetchJsonAsUser, requestAsUser } from '@/lib/session/asUser';

/** The account's connection to Strava. */
export interface StravaLink {
  connected: boolean;
  /** The account can be connected. */
  available: boolean;
  /** New Strava activities are imported automatically. */
  autoSync: boolean;
  /** Imported activities are renamed after their hills. */
  autoRename: boolean;
}

const SETTINGS = webApi('/strava/settings');

export async function loadStravaLink(signal?: AbortSignal): Promise<StravaLink> {
  const reply = asObject(await fetchJsonAsUser(SETTINGS, { signal, redirectOnUnauthorized: false }));
  const connected = Boolean(reply.connected);
  return {
    connected,
    available: Boolean(reply.available ?? connected),
    autoSync: reply.autoSync !== false,
    autoRename: reply.autoRename !== false,
  };
}

export const saveStravaSwitch = (change: Partial<Pick<StravaLink, 'autoSync' | 'autoRename'>>) =>
  requestAsUser(SETTINGS, jsonBody(change, 'PATCH'));
