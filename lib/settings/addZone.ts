import { jsonBody } from '@/lib/api/client';
import type { IdempotencyKeys } from '@/lib/api/idempotencyKeys';
import { asObject } from '@/lib/api/read';
import { normalisePrivacyZones, type PrivacyZone } from '@/lib/maps/mapConfig';
import { fetchJsonAsUser } from '@/lib/session/asUser';
import type { NewZone } from './forms';

export async function addZone(zone: NewZone, keys: IdempotencyKeys): Promise<PrivacyZone> {
  const request = jsonBody(zone);
  // The key depends on the zone. With one key for all zones, the service would take a different zone for a
  // retry of the one before, if that one's answer was lost.
  const reply = await fetchJsonAsUser('/account/privacy-zones', await keys.add(request, request.body));
  const [added] = normalisePrivacyZones([asObject(reply).zone]);
  if (!added) throw new Error('The saved privacy zone response was invalid.');
  keys.renew();
  return added;
}
