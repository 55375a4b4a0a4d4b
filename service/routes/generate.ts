import { plannedSecs } from '../activities/plans';
import { type App, type Core, Refusal } from '../core/http';
import { asText, type Fields, isFields, readBody } from '../core/input';
import type { Position } from '../country/grid';
import type { Hill } from '../country/hills';
import { hillsAlong } from '../country/hillsAlong';
import { climbOf } from './climb';
import { profileOf, readPosition, readPreference } from './directions';
import { type FromPlace, type GeneratedWalk, loopsFrom, type WalkWish, walksTo } from './loops';
import { typeOf } from './planned';

const COLOURS = ['#f97316', '#38bdf8', '#a78bfa', '#34d399', '#f472b6'];
const MAX_TARGET_KM = 100;
const MAX_HILLS = 12;
const HEIGHT_EVERY_M = 60;

const readPoint = (value: unknown): Position | null =>
  isFields(value) ? readPosition([value.lng, value.lat]) : null;

const kilometres = (metres: number) => `${(metres / 1000).toFixed(1)} km`;

const MOSTLY_RETRACED = 0.8;

/** Whether most of the route is walked twice, which is common where there are few paths. */
const isThereAndBack = ({ retraced }: GeneratedWalk) => retraced > MOSTLY_RETRACED;

function nameOf(hills: Hill[], round: GeneratedWalk & { from?: string }, number: number): string {
  const there = isThereAndBack(round) ? 'and back' : 'round';
  const highest = [...hills].sort((a, b) => b.metres - a.metres).slice(0, 2);
  if (highest.length === 2) return `${highest[0]!.name} and ${highest[1]!.name}`;
  if (highest.length === 1) return `${highest[0]!.name} ${round.from ? `from ${round.from}` : there}`;
  return round.from ? `From ${round.from}` : `Valley ${isThereAndBack(round) ? 'walk' : 'round'} ${number}`;
}

function reasonOf(round: GeneratedWalk & { from?: string }, hills: Hill[], startsAt: string): string {
  const start = round.from ? `Starts at the ${startsAt} in ${round.from}. ` : '';
  const tops =
    hills.length > 1
      ? `${hills.length} tops on the way`
      : hills.length === 1
        ? 'One top on the way'
        : 'Stays low';
  const repeat = isThereAndBack(round)
    ? 'out and back by the same path'
    : round.retraced < 0.1
      ? 'with hardly any path walked twice'
      : 'partly out and back';
  return `${start}${tops}, ${repeat}.`;
}

interface Asked {
  hills: Hill[];
  startsAt: string;
  activityType: string;
}

function alternative(
  round: GeneratedWalk | FromPlace,
  number: number,
  { hills, startsAt, activityType }: Asked,
) {
  const passed = hillsAlong(round.line, hills)
    .map(({ hill }) => hill)
    .slice(0, MAX_HILLS);
  const profile = profileOf(round.line, HEIGHT_EVERY_M);
  const { ascent, descent } = climbOf(profile);
  const effort = round.metres / 1000 + ascent / 100;
  const last = round.corners.length - 1;
  return {
    id: `generated-${Date.now().toString(36)}-${number}`,
    name: nameOf(passed, round, number),
    reason: reasonOf(round, passed, startsAt),
    colour: COLOURS[number - 1],
    waypoints: round.corners.map(([lng, lat], i) => ({
      lat,
      lng,
      name: i === 0 ? 'Start' : i === last ? 'Finish' : `Turn ${i}`,
    })),
    geometry: { type: 'LineString', coordinates: round.line },
    distance: Math.round(round.metres),
    duration: plannedSecs(activityType, round.metres, ascent),
    ascent,
    descent,
    difficulty: effort < 12 ? 'Easy' : effort < 24 ? 'Moderate' : 'Hard',
    elevationProfile: profile,
    fells: passed.map(({ id, name, slug, metres }) => ({ id, name, slug, metres })),
  };
}

function generate(body: Fields, hills: Hill[]) {
  const [start, destination] = [readPoint(body.start), readPoint(body.destination)];
  const km = body.targetDistanceKm;
  if (typeof km !== 'number' || !(km > 0 && km <= MAX_TARGET_KM))
    throw new Refusal(400, 'Choose a distance.');
  const wish: WalkWish = {
    targetM: km * 1000,
    preference: readPreference(body.routePriority),
    likesHills: body.terrainPreference !== 'low-level',
  };
  if (!start && !destination) throw new Refusal(400, 'Choose a start or a destination.');
  const rounds = start ? loopsFrom(start, wish) : walksTo(destination!, wish, body.mode === 'point-to-point');
  if (rounds.length === 0) {
    throw new Refusal(422, 'No suitable routes were found near this point. Try another distance.');
  }
  const startsAt = body.startSource === 'bus' ? 'bus stop' : 'car park';
  const asked = { hills, startsAt, activityType: typeOf(asText(body.activityType)) };
  const longest = Math.max(...rounds.map(({ metres }) => Math.abs(metres - wish.targetM)));
  return {
    alternatives: rounds.map((round, i) => alternative(round, i + 1, asked)),
    notice:
      longest > wish.targetM * 0.2
        ? `There are few paths here, so some routes are up to ${kilometres(longest)} longer or shorter than you chose.`
        : null,
  };
}

export function registerGeneration(app: App, { requireUser, catalogue }: Core) {
  app.post('/api/route/generate', requireUser, async (context) =>
    context.json(generate(await readBody(context), catalogue().hills)),
  );
}
