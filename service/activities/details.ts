import type { Context } from 'hono';
import { settingsOf } from '../accounts/settings';
import type { Database } from '../core/database';
import type { App, Core, Env } from '../core/http';
import { companionsOf, routeCommunityOf } from './companions';
import { figuresOf } from './figures';
import { type Activity, type Detail, maySeeDetail, trackSeenBy, visibleActivity } from './store';
import { lineOf } from './track';
import { forecastFor, weatherDuring } from './weather';

/** An activity is a record when it beats all of the owner's earlier ones that this viewer may see. */
function personalBestOf(database: Database, activity: Activity, viewerId: number) {
  const before = database.first<{ count: number; distance: number; ascent: number }>(
    `SELECT count(*) AS count, max(distance_m) AS distance, max(ascent_m) AS ascent FROM activities_seen
     WHERE viewer_id = ? AND user_id = ? AND completed AND distance_m > 0 AND start_time < ?`,
    viewerId,
    activity.user_id,
    activity.start_time,
  )!;
  if (before.count === 0 || !activity.completed) return null;
  const categories = [
    activity.distance_m > before.distance && 'Longest distance',
    activity.ascent_m > before.ascent && 'Most ascent',
  ].filter(Boolean);
  return categories.length ? { categories } : null;
}

const USUAL_KG = 75;

/**
 * The same formula as in the app's statistics, but scaled by the owner's weight. Others get the figure for an
 * average weight, or they could work out the owner's.
 */
function caloriesOf(database: Database, { user_id, distance_m, ascent_m }: Activity, viewerId: number) {
  const weightKg = (user_id === viewerId && settingsOf(database, user_id).weightKg) || USUAL_KG;
  return Math.round(((distance_m / 1000) * 65 + ascent_m * 0.8) * (weightKg / USUAL_KG));
}

type Figures = ReturnType<typeof figuresOf> & { estimatedCalories: number };

/** Figures that would give away a detail that the owner hides, by that detail. */
const TELLING: [detail: Detail, figures: (keyof Figures)[]][] = [
  ['distance', ['splits', 'elevation', 'estimatedCalories']],
  ['ascent', ['splits', 'elevation', 'estimatedCalories', 'vam']],
  ['duration', ['splits', 'movingTimeSec', 'maxSpeedKmh', 'vam']],
  ['pace', ['splits', 'maxSpeedKmh']],
];

const ADVANCED: (keyof Figures)[] = ['movingTimeSec', 'maxSpeedKmh', 'vam', 'estimatedCalories'];

function figuresSeenBy(
  database: Database,
  activity: Activity,
  viewerId: number,
  figures: Figures,
): Partial<Figures> {
  const hidden = TELLING.flatMap(([detail, names]) =>
    maySeeDetail(activity, viewerId, detail) ? [] : names,
  );
  if (!settingsOf(database, activity.user_id).showAdvancedStats) hidden.push(...ADVANCED);
  return Object.fromEntries(
    Object.entries(figures).filter(([name]) => !hidden.includes(name as keyof Figures)),
  );
}

/** The extra data that an activity's page loads: figures, weather, forecast and companions. */
export function registerDetails(app: App, { database, requireUser, allowVisitors }: Core) {
  const path = '/api/mobile/activity/:id{[0-9]+}' as const;
  const seen = (context: Context<Env>) =>
    visibleActivity(database, Number(context.req.param('id')), context.get('viewerId'));

  /** The place for the weather: the one that the owner has named, or else the start of the route. */
  const placeOf = (context: Context<Env>, activity: Activity) => {
    const [start] = trackSeenBy(database, activity, context.get('viewerId'));
    const [lat, lng] = [activity.location_lat ?? start?.lat, activity.location_lng ?? start?.lng];
    return lat !== undefined && lng !== undefined ? `${lat.toFixed(1)} ${lng.toFixed(1)}` : null;
  };

  app.get(`${path}/gpx-stats`, allowVisitors, (context) => {
    const activity = seen(context);
    const viewerId = context.get('viewerId');
    const track = trackSeenBy(database, activity, viewerId);
    const mapPoints = lineOf(track);
    const figures = figuresSeenBy(database, activity, viewerId, {
      ...figuresOf(track, activity.duration_secs),
      estimatedCalories: caloriesOf(database, activity, viewerId),
    });
    // The times of a plan's points are made up, so only its elevation means anything.
    return context.json({ mapPoints, ...(activity.completed ? figures : { elevation: figures.elevation }) });
  });

  app.get(`${path}/weather`, allowVisitors, (context) => {
    const activity = seen(context);
    const place = placeOf(context, activity);
    return context.json(
      place ? weatherDuring(activity.start_time, activity.duration_secs, place) : { hours: [] },
    );
  });

  app.get(`${path}/forecast`, allowVisitors, (context) => {
    const place = placeOf(context, seen(context));
    return context.json(place ? forecastFor(place) : { days: [] });
  });

  app.get(`${path}/context`, requireUser, (context) => {
    const activity = seen(context);
    const viewerId = context.get('viewerId');
    const choices = settingsOf(database, activity.user_id);
    const getsSuggestions = activity.user_id === viewerId && choices.autoDetectCompanions;
    return context.json({
      companionSuggestions: getsSuggestions ? companionsOf(database, activity) : [],
      routeCommunity: choices.showOthersOnRoute ? routeCommunityOf(database, activity, viewerId) : [],
      personalBest: choices.showPersonalRecords ? personalBestOf(database, activity, viewerId) : null,
    });
  });
}
