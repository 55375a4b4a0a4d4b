import type { Context } from 'hono';
import { migrate } from '../core/database';
import { type App, type Core, type Env, Refusal, VISITOR } from '../core/http';
import { type Fields, readBody } from '../core/input';
import { hillPage } from '../country/hillRecords';
import type { Hill } from '../country/hills';
import { registerHillLists } from './hillLists';
import { searchHills } from './search';
import { ascentsOf, createSummitView, summitStates } from './summits';
import { hillTables } from './tables';

export function registerHills(app: App, core: Core) {
  const { database, requireUser, allowVisitors, catalogue } = core;
  migrate(database, 'hills', hillTables);
  createSummitView(database);
  registerHillLists(app, core);

  app.get('/api/mobile/fells/search', allowVisitors, (context) =>
    context.json({
      fells: searchHills(catalogue().hills, context.req.query('q'), context.req.query('limit')),
    }),
  );

  app.get('/api/mobile/fells/bag', requireUser, (context) => {
    const stateOf = summitStates(database, context.get('user').id);
    const summited = catalogue().hills.filter(({ name }) => stateOf(name).isBagged);
    return context.json({ baggedSlugs: summited.map(({ slug }) => slug) });
  });

  const hillIn = ({ slug, fellId }: Fields): Hill => {
    const { bySlug, hills } = catalogue();
    const hill = typeof slug === 'string' ? bySlug.get(slug) : hills.find(({ id }) => id === fellId);
    if (!hill) throw new Refusal(404, 'This hill could not be found.');
    return hill;
  };
  const change = (sql: string) => async (context: Context<Env>) => {
    database.run(sql, context.get('user').id, hillIn(await readBody(context)).name);
    return context.json({ success: true });
  };
  app.post(
    '/api/mobile/fells/bag',
    requireUser,
    change('INSERT OR IGNORE INTO marked_summits (user_id, hill) VALUES (?, ?)'),
  );
  app.delete(
    '/api/mobile/fells/bag',
    requireUser,
    change('DELETE FROM marked_summits WHERE user_id = ? AND hill = ?'),
  );

  // The app saves hills for offline use without a session. The user's summits are then left out.
  app.get('/api/mobile/fells/:slug', allowVisitors, (context) => {
    const hill = hillIn({ slug: context.req.param('slug') });
    const viewerId = context.get('viewerId');
    const ascents = viewerId === VISITOR ? null : ascentsOf(database, viewerId, hill.name);
    return context.json({
      ...hillPage(catalogue(), hill),
      isBagged: Boolean(ascents?.length),
      baggedCount: ascents?.length ?? 0,
      personalAscents: ascents,
    });
  });
}
