import { webApi } from '@/lib/api/address';
import { jsonBody } from '@/lib/api/client';
import type { IdempotencyKeys } from '@/lib/api/idempotencyKeys';
import { asObject, readDateText, readOptionalNumber, readPositiveId, readRecords } from '@/lib/api/read';
import { type Read, rawText, recordReader, text } from '@/lib/api/record';
import { activityAdded, activityEdits } from '@/lib/changes/activityEdits';
import { fetchJsonAsUser, requestAsUser } from '@/lib/session/asUser';

const MAX_CANDIDATES = 5000;

function readAmountOrNull(value: unknown): number | null {
  const amount = readOptionalNumber(value) ?? -1;
  return amount >= 0 ? amount : null;
}

/** An activity that can be joined with another one. */
const readCandidate = recordReader(
  {
    id: readPositiveId,
    name: rawText(500),
    /** Distance and ascent are in metres, duration in seconds. Null when unknown. */
    distance: readAmountOrNull,
    ascent: readAmountOrNull,
    duration: readAmountOrNull,
    activityType: text(100),
    startTime: readDateText,
    createdAt: (value) => readDateText(value) ?? '',
    description: text(4000),
  },
  'id',
  'name',
);

export type StitchCandidate = Read<typeof readCandidate>;

export async function loadStitchCandidates(activityId: string, signal: AbortSignal) {
  const path = webApi(`/admin/activity/stitch-candidates?routeId=${encodeURIComponent(activityId)}`);
  const { candidates, activeRoute } = asObject(await fetchJsonAsUser(path, { signal }));
  const active = readCandidate(activeRoute);
  if (!active) throw new Error('The activity to stitch could not be loaded.');
  return { active, candidates: readRecords(candidates, MAX_CANDIDATES, readCandidate) };
}

/** Joins two recordings into one new activity. The originals disappear from all lists. */
export async function stitchActivities(
  first: StitchCandidate,
  second: StitchCandidate,
  keys: IdempotencyKeys,
) {
  const request = jsonBody({ routeIdA: first.id, routeIdB: second.id });
  await requestAsUser(webApi('/admin/activity/stitch'), await keys.add(request, request.body));
  activityEdits.remove(String(first.id), String(second.id));
  activityAdded.emit();
}

/** Whether the name, type or description contains the text. Ignores upper and lower case. */
export const matches = ({ name, activityType, description }: StitchCandidate, text: string) =>
  [name, activityType, description].some((words) => words?.toLowerCase().includes(text.toLowerCase()));

const sum = (a: number | null, b: number | null) => (a ?? 0) + (b ?? 0);
const timeOf = ({ startTime, createdAt }: StitchCandidate) => startTime || createdAt;

export const stitchedTotals = (first: StitchCandidate, second: StitchCandidate) => ({
  distance: sum(first.distance, second.distance),
  ascent: sum(first.ascent, second.ascent),
  duration: sum(first.duration, second.duration),
  start: Date.parse(timeOf(second)) < Date.parse(timeOf(first)) ? timeOf(second) : timeOf(first),
});
