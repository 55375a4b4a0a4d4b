import type { App, Core } from '../core/http';
import { settingsOf } from './settings';

interface ProfileRow {
  id: number;
  name: string;
  email: string;
  image: string | null;
  location: string | null;
  bio: string;
  password: string | null;
  created_at: string;
}

/** What a signed-in user reads about their own account. */
export function registerProfile(app: App, { database, requireUser }: Core) {
  const rowOf = (userId: number) => database.first<ProfileRow>('SELECT * FROM users WHERE id = ?', userId)!;

  app.get('/api/session/admin-status', requireUser, (context) =>
    context.json({ isAdmin: context.get('user').role === 'admin' }),
  );

  app.get('/api/mobile/account/summary', requireUser, (context) => {
    const { id, role } = context.get('user');
    const { name, email, image, location, bio, created_at } = rowOf(id);
    const counters = database.first(
      `SELECT coalesce(sum(distance_m), 0) / 1000.0 AS totalDistKm, coalesce(sum(ascent_m), 0) AS totalElevationM,
         count(*) AS routesCount,
         (SELECT count(DISTINCT activity_fells.name) FROM activity_fells JOIN activities ON activities.id = activity_id
          WHERE user_id = ?1) AS uniqueHillsCount
       FROM activities WHERE user_id = ?1`,
      id,
    );
    return context.json({
      profile: { name, email, image, location, bio, memberSince: created_at, isAdmin: role === 'admin' },
      counters,
    });
  });

  app.get('/api/mobile/account/settings', requireUser, (context) => {
    const row = rowOf(context.get('user').id);
    const { name, email, image, location, bio } = row;
    return context.json({
      account: { name, email, image, location, bio, hasPassword: row.password !== null },
      visibility: { activitiesPrivateByDefault: settingsOf(database, row.id).activitiesPrivateByDefault },
    });
  });
}
