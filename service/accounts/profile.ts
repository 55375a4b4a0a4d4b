import type { App, Core } from '../core/http';
import { totalsOf } from './totals';

interface ProfileRow {
  id: number;
  name: string;
  email: string;
  image: string | null;
  location: string | null;
  bio: string;
  created_at: string;
}

export function registerProfile(app: App, { database, requireUser }: Core) {
  const rowOf = (userId: number) => database.first<ProfileRow>('SELECT * FROM users WHERE id = ?', userId)!;

  app.get('/api/session/admin-status', requireUser, (context) =>
    context.json({ isAdmin: context.get('user').role === 'admin' }),
  );

  app.get('/api/mobile/account/summary', requireUser, (context) => {
    const { id, role } = context.get('user');
    const { name, email, image, location, bio, created_at } = rowOf(id);
    const { distanceM, ascentM, activities, hills } = totalsOf(database, id);
    const follows = database.first<{ followerCount: number; followingCount: number }>(
      `SELECT count(*) FILTER (WHERE followed_id = ?1) AS followerCount,
         count(*) FILTER (WHERE follower_id = ?1) AS followingCount
       FROM follows_seen WHERE viewer_id = ?1`,
      id,
    );
    return context.json({
      profile: { name, email, image, location, bio, memberSince: created_at, isAdmin: role === 'admin' },
      counters: {
        totalDistKm: distanceM / 1000,
        totalElevationM: ascentM,
        routesCount: activities,
        uniqueHillsCount: hills,
        ...follows,
      },
    });
  });
}
