import { isObject, type JsonObject } from '@/lib/api/read';

/** All keys that can identify a hill. The service's summit reports and the map use different ones. */
export function summitKeysOf(hill: JsonObject): string[] {
  const keys: string[] = [];
  if (hill.id != null) keys.push(`id:${hill.id}`);
  if (hill.fellId != null) keys.push(`id:${hill.fellId}`);
  if (hill.slug) keys.push(`slug:${String(hill.slug).toLowerCase()}`);
  if (hill.name) keys.push(`name:${String(hill.name).trim().toLowerCase()}`);
  return keys;
}

/** The keys of all hills in a report of the user's summits. Its entries are slugs or hill records. */
export function buildSummitedFellKeys(report: unknown): Set<string> {
  const entries = Array.isArray(report) ? report : [];
  return new Set(
    entries.flatMap((entry) => {
      if (typeof entry === 'string') return entry.trim() ? [`slug:${entry.trim().toLowerCase()}`] : [];
      return isObject(entry) ? summitKeysOf(entry) : [];
    }),
  );
}

/** Without a report, the hill's own flag decides. An empty report means no summits. */
export function isFellSummited(
  hill: JsonObject | null | undefined,
  summits?: ReadonlySet<string> | null,
): boolean {
  if (!hill) return false;
  if (summits) return summitKeysOf(hill).some((key) => summits.has(key));
  return hill.isSummited === true || hill.isSummited === 'true' || hill.isSummited === 1;
}
