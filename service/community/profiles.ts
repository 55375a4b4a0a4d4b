import { pageAccessOf } from '../accounts/pageAccess';
import { personOf } from '../accounts/people';
import { settingsOf } from '../accounts/settings';
import { totalsOf } from '../accounts/totals';
import { activityReply } from '../activities/reply';
import type { Activity } from '../activities/store';
import type { App, Core } from '../core/http';

const MAX_ACTIVITIES = 5000;

/** The pages of other users. Hidden parts are empty, and `locked` says so where the page needs to know. */
export function registerProfiles(app: App, core: Core) {
  const { database, requireUser } = core;

  const activitiesOf = (ownerId: number, viewerId: number, which: string) =>
    database
      .all<Activity>(
        `SELECT * FROM activities_seen WHERE viewer_id = ? AND user_id = ? ${which}
         ORDER BY start_time DESC, id DESC LIMIT ${MAX_ACTIVITIES}`,
        viewerId,
        ownerId,
      )
      .map((activity) => activityReply(core, activity, viewerId));

  app.get('/api/mobile/users/:id{[0-9]+}', requireUser, (context) => {
    const [ownerId, viewerId] = [Number(context.req.param('id')), context.get('user').id];
    const { locked } = pageAccessOf(database, ownerId, viewerId);
    const person = personOf(database, ownerId, viewerId)!;
    const { name, image, followStatus, followerCount } = person;
    const settings = settingsOf(database, ownerId);
    const about = database.first<{ bio: string; location: string | null; following: number }>(
      `SELECT bio, location, (SELECT count(*) FROM follows_seen WHERE follower_id = users.id AND viewer_id = ?)
         AS following FROM users WHERE id = ?`,
      viewerId,
      ownerId,
    )!;
    // Of a private profile, others only see what its owner shows in searches.
    const { bio, location } = locked ? person : about;
    const isCounted = !locked && (settings.showStats || ownerId === viewerId);
    const totals = totalsOf(database, ownerId, viewerId);
    return context.json({
      id: String(ownerId),
      name,
      image,
      bio,
      location,
      followStatus,
      followerCount,
      followingCount: about.following,
      isPrivate: settings.isPrivate,
      canViewContent: !locked,
      visibility: {
        summitLog: settings.showSummitLog,
        challenges: settings.showChallengeProgress,
        activityStats: settings.showStats,
        gpxLibrary: settings.showGpxLibrary,
        memories: settings.showJournals,
      },
      stats: {
        // To the metre, because the app shows them as they are.
        distanceKm: isCounted ? Math.round(totals.distanceM) / 1000 : 0,
        elevationKm: isCounted ? Math.round(totals.ascentM) / 1000 : 0,
        hillCount: isCounted ? totals.hills : 0,
      },
      routeCount: isCounted ? totals.activities : 0,
    });
  });

  app.get('/api/mobile/users/:id{[0-9]+}/activities', requireUser, (context) => {
    const [ownerId, viewerId] = [Number(context.req.param('id')), context.get('user').id];
    pageAccessOf(database, ownerId, viewerId);
    return context.json({ routes: activitiesOf(ownerId, viewerId, 'AND completed') });
  });

  app.get('/api/mobile/users/:id{[0-9]+}/gpx', requireUser, (context) => {
    const [ownerId, viewerId] = [Number(context.req.param('id')), context.get('user').id];
    const { name, locked } = pageAccessOf(database, ownerId, viewerId, 'showGpxLibrary');
    const routes = locked ? [] : activitiesOf(ownerId, viewerId, '').filter(({ hasGpx }) => hasGpx);
    return context.json({
      name,
      locked,
      routes: routes.map(({ id, name, completed, distance, ascent }) => ({
        id,
        name,
        completed,
        distance,
        ascent,
      })),
    });
  });
}
