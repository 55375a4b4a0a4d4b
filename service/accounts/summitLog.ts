import type { Context } from 'hono';
import type { App, Core, Env } from '../core/http';
import { readPage } from '../core/input';
import type { Hill } from '../country/hills';
import { listsWithHills } from '../hills/lists';
import { pageAccessOf } from './pageAccess';
import { settingsOf } from './settings';

interface SummitRow {
  hill: string;
  reached_at: string;
  times: number;
}

/** Every hill that a user has reached, latest first, with their progress in each hill list. */
export function registerSummitLog(app: App, { database, requireUser, catalogue }: Core) {
  function reply(context: Context<Env>, ownerId: number) {
    const viewerId = context.get('user').id;
    const { name, locked } = pageAccessOf(database, ownerId, viewerId, 'showSummitLog');
    const page = readPage(context);
    if (locked) return context.json({ name, locked, fells: [], classProgress: [] });

    const { hills, byName } = catalogue();
    const summits = database.all<SummitRow>(
      `SELECT hill, max(reached_at) AS reached_at, count(*) AS times FROM summits_seen
       WHERE user_id = ? AND viewer_id = ? GROUP BY hill ORDER BY reached_at DESC, hill`,
      ownerId,
      viewerId,
    );
    const showsProgress = ownerId === viewerId || settingsOf(database, ownerId).showChallengeProgress;
    const metresOf = ({ hill }: SummitRow) => byName.get(hill)?.metres ?? 0;
    const highest = summits.toSorted((a, b) => metresOf(b) - metresOf(a))[0];
    const [limit, offset] = page.range;
    const { rows, pagination } = page.take(summits.slice(offset, offset + limit));
    return context.json({
      name,
      locked,
      uniqueCount: summits.length,
      repeatCount: summits.reduce((sum, { times }) => sum + times - 1, 0),
      latestDate: summits[0]?.reached_at ?? null,
      highestFell: highest && { name: highest.hill, metres: metresOf(highest) },
      fells: rows.map((row) => fellReply(row, byName.get(row.hill))),
      classProgress: showsProgress ? progressIn(hills, new Set(summits.map(({ hill }) => hill))) : [],
      pagination: { ...pagination, total: summits.length },
    });
  }

  app.get('/api/mobile/account/hills', requireUser, (context) => reply(context, context.get('user').id));
  app.get('/api/mobile/users/:id{[0-9]+}/hills', requireUser, (context) =>
    reply(context, Number(context.req.param('id'))),
  );
}

/** A hill that isn't in the catalogue only has its name. */
const fellReply = ({ hill: name, reached_at }: SummitRow, hill: Hill | undefined) => ({
  id: hill?.slug ?? name,
  name,
  slug: hill?.slug ?? null,
  metres: hill?.metres ?? 0,
  baggedAt: reached_at,
  ...Object.fromEntries((hill?.lists ?? []).map(({ flag }) => [flag, true])),
});

const progressIn = (hills: Hill[], reached: Set<string>) =>
  listsWithHills(hills)
    .map(({ token, title, colour, hills: onList }) => ({
      key: onList[0]!.lists.find((list) => list.token === token)!.flag,
      label: title,
      color: colour,
      count: onList.filter(({ name }) => reached.has(name)).length,
      total: onList.length,
    }))
    .filter(({ count }) => count > 0);
