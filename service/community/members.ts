import type { Context } from 'hono';
import { peopleSeenBy } from '../accounts/people';
import type { App, Core, Env } from '../core/http';
import { readPage } from '../core/input';

const MIN_LETTERS = 2;
/** Users who don't want to be found only show up for people who already follow them. */
const DISCOVERABLE = "(coalesce(settings ->> 'discoverable', 1) OR follow_status = 'accepted')";

/** A search by place only finds people whose place the viewer may see. */
const SHOWS_PLACE = "(is_open OR settings ->> 'findPeopleShowLocation')";

/** Finds people by name or place, and suggests people whom the user's friends follow. */
export function registerMembers(app: App, { database, requireUser }: Core) {
  function find(context: Context<Env>) {
    const words = (context.req.query('q') ?? '').trim().replace(/[\\%_]/g, '\\$&');
    if (words.length < MIN_LETTERS) return [];
    const page = readPage(context);
    const people = peopleSeenBy(
      database,
      context.get('user').id,
      `AND id <> viewer_id AND ${DISCOVERABLE} AND (name LIKE ? ESCAPE '\\' OR (${SHOWS_PLACE} AND location LIKE ? ESCAPE '\\'))
       ORDER BY name LIKE ? ESCAPE '\\' DESC, name LIMIT ? OFFSET ?`,
      `%${words}%`,
      `%${words}%`,
      `${words}%`,
      ...page.range,
    );
    return page.take(people).rows;
  }

  function suggest(context: Context<Env>) {
    const page = readPage(context);
    const people = peopleSeenBy(
      database,
      context.get('user').id,
      `AND id <> viewer_id AND ${DISCOVERABLE} AND follow_status IS NULL
       ORDER BY shared_follows DESC, followers DESC, name LIMIT ? OFFSET ?`,
      ...page.range,
    );
    return page.take(people).rows;
  }

  app.get('/api/mobile/users', requireUser, (context) =>
    context.json({ users: context.req.query('suggested') ? suggest(context) : find(context) }),
  );
  app.get('/api/mobile/users/search', requireUser, (context) => context.json({ users: find(context) }));
}
