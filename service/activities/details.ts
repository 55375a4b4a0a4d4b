import type { Context } from 'hono';
import { settingsOf } from '../accounts/settings';
import type { Database } from '../core/database';
import type { App, Core, Env } from '../core/http';
import { companionsOf, routeCommunityOf } from './companions';
import { figuresOf } from './figures';
import { type Activity, type Detail, showsTo, trackSeenBy, visibleActivity } from './store';
import { lineOf } from './track';
import { forecastFor, weatherDuring } from './weather';

/** A day is a record when it beats all of the walker's earlier ones, as far as this viewer may know of them. */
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
 * As the statistics reckon over all activities, but by the weight of the walker. Others, who could reckon back to it, get
 * the figure for the usual one.
 */
function caloriesOf(database: Database, { user_id, distance_m, ascent_m }: Activity, viewerId: number) {
  const weightKg = (user_id === viewerId && settingsOf(database, user_id).weightKg) || USUAL_KG;
  return Math.round(((distance_m / 1000) * 65 + ascent_m * 0.8) * (weightKg / USUAL_KG));
}

type Figures = ReturnType<typeof figuresOf> & { estimatedCalories: number };

/** What an owner keeps from others can be read from these figures, too. */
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
  const hidden = TELLING.flatMap(([detail, names]) => (showsTo(activity, viewerId, detail) ? [] : names));
  if (!settingsOf(database, activity.user_id).showAdvancedStats) hidden.push(...ADVANCED);
  return Object.fromEntries(
    Object.entries(figures).filter(([name]) => !hidden.includes(name as keyof Figures)),
  );
}

/** What the page of an activity asks for beside the activity itself. */
export function registerDetails(app: App, { database, requireUser, welcomeVisitors }: Core) {
  const path = '/api/mobile/activity/:id{[0-9]+}' as const;
  const seen = (context: Context<Env>) =>
    visibleActivity(database, Number(context.req.param('id')), context.get('viewerId'));

  /** Where the weather counts: at the place that the walker has named for it, else where the way begins. */
  const placeOf = (context: Context<Env>, activity: Activity) => {
    const [start] = trackSeenBy(database, activity, context.get('viewerId'));
    const [lat, lng] = [activity.location_lat ?? start?.lat, activity.location_lng ?? start?.lng];
    return lat !== undefined && lng !== undefined ? `${lat.toFixed(1)} ${lng.toFixed(1)}` : null;
  };

  app.get(`${path}/gpx-stats`, welcomeVisitors, (context) => {
    const activity = seen(context);
    const viewerId = context.get('viewerId');
    const track = trackSeenBy(database, activity, viewerId);
    const mapPoints = lineOf(track);
    const figures = figuresSeenBy(database, activity, viewerId, {
      ...figuresOf(track, activity.duration_secs),
      estimatedCalories: caloriesOf(database, activity, viewerId),
    });
    // Nobody has walked a plan: its points have no times that say anything.
    return context.json({ mapPoints, ...(activity.completed ? figures : { elevation: figures.elevation }) });
  });

  app.get(`${path}/weather`, welcomeVisitors, (context) => {
    const activity = seen(context);
    const place = placeOf(context, activity);
    return context.json(
      place ? weatherDuring(activity.start_time, activity.duration_secs, place) : { hours: [] },
    );
  });

  app.get(`${path}/forecast`, welcomeVisitors, (context) => {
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
