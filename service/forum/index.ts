import { saveReport } from '../community/reports';
import { migrate } from '../core/database';
import type { App, Core } from '../core/http';
import { readFile, storeUploadOnce } from '../core/uploads';
import { searchHills } from '../hills/search';
import { registerMarks } from './marks';
import { registerPosts } from './posts';
import { forumTables } from './tables';
import { registerWriting } from './writing';

const MAX_FILE_MEBIBYTES = 25;

export function registerForum(app: App, core: Core) {
  const { database, requireUser, catalogue } = core;
  migrate(database, 'forum', forumTables);
  registerPosts(app, core);
  registerWriting(app, core);
  registerMarks(app, core);

  app.post('/api/forum/upload', requireUser, async (context) => {
    const file = await readFile(context, { kinds: ['image', 'gpx'], maxMebibytes: MAX_FILE_MEBIBYTES });
    const url = storeUploadOnce(database, context, file);
    return context.json({ attachment: { url, name: file.name, type: file.kind } }, 201);
  });

  app.get('/api/mobile/forum/fells/search', (context) =>
    context.json({
      fells: searchHills(catalogue().hills, context.req.query('q')).map(({ classifications, ...hill }) => ({
        id: hill.id,
        name: hill.name,
        slug: hill.slug,
        metres: hill.metres,
        classification: {
          name: classifications[0]?.label ?? '',
          color: classifications[0]?.color ?? '#94a3b8',
        },
      })),
    }),
  );

  app.post('/api/forum/posts/:id{[0-9]+}/report', requireUser, async (context) => {
    await saveReport(database, context, 'forum post', Number(context.req.param('id')));
    return context.json({ success: true });
  });
  app.post('/api/forum/replies/:id{[0-9]+}/report', requireUser, async (context) => {
    await saveReport(database, context, 'forum reply', Number(context.req.param('id')));
    return context.json({ success: true });
  });
}
