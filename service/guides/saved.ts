import type { App, Core } from '../core/http';
import { asText, readBody, text } from '../core/input';

const UNREADABLE = 'This guide can’t be saved.';

/** A guide is identified by its path in the app. */
export function registerSavedGuides(app: App, { database, requireUser }: Core) {
  const path = '/api/mobile/guides/saved';

  app.get(path, requireUser, (context) => {
    const { id } = context.get('user');
    const guidePath = context.req.query('path');
    if (guidePath !== undefined) {
      const found = database.first(
        'SELECT 1 FROM saved_guides WHERE user_id = ? AND guide_path = ?',
        id,
        guidePath,
      );
      return context.json({ saved: found !== undefined });
    }
    const guides = database.all(
      `SELECT id, guide_path AS guidePath, title, excerpt, image, guide_type AS guideType, saved_at AS savedAt
       FROM saved_guides WHERE user_id = ? ORDER BY saved_at DESC, id DESC`,
      id,
    );
    return context.json({ guides });
  });

  app.post(path, requireUser, async (context) => {
    const { id } = context.get('user');
    const { saved, guidePath, title, excerpt, image, guideType } = await readBody(context);
    const guide_path = text(guidePath, 2048, UNREADABLE);
    database.run('DELETE FROM saved_guides WHERE user_id = ? AND guide_path = ?', id, guide_path);
    if (saved === true) {
      database.insert('saved_guides', {
        user_id: id,
        guide_path,
        title: text(title, 500, UNREADABLE),
        excerpt: asText(excerpt).slice(0, 10_000) || null,
        image: asText(image).slice(0, 4096) || null,
        guide_type: guideType === 'route' ? 'route' : 'article',
      });
    }
    return context.json({ saved: saved === true });
  });
}
