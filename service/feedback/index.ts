import { type Migration, migrate } from '../core/database';
import { type App, type Core, Refusal } from '../core/http';
import { addOnce } from '../core/idempotency';
import { asText, readBody } from '../core/input';
import { isStoredUpload, readFile, storeUploadOnce } from '../core/uploads';

const MAX_PICTURES = 3;
const MAX_PICTURE_MEBIBYTES = 20;

const tables: Migration[] = [
  `CREATE TABLE feedback (
     id INTEGER PRIMARY KEY AUTOINCREMENT,
     user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
     type TEXT NOT NULL CHECK (type IN ('issue', 'idea')),
     description TEXT NOT NULL,
     pictures TEXT NOT NULL,
     page TEXT NOT NULL,
     opened_at TEXT NOT NULL,
     created_at TEXT NOT NULL DEFAULT (strftime('%Y-%m-%dT%H:%M:%fZ'))
   ) STRICT`,
];

/** Stores users' feedback for the app's developers. No request returns it. */
export function registerFeedback(app: App, { database, requireUser }: Core) {
  migrate(database, 'feedback', tables);

  app.post('/api/beta-feedback/upload', requireUser, async (context) => {
    const picture = await readFile(context, { kinds: ['image'], maxMebibytes: MAX_PICTURE_MEBIBYTES });
    return context.json({ url: storeUploadOnce(database, context, picture) }, 201);
  });

  app.post('/api/beta-feedback', requireUser, async (context) => {
    const { type, description, imageUrls, pageUrl, openedAt } = await readBody(context);
    const pictures = Array.isArray(imageUrls) ? imageUrls.map(asText) : [];
    if (type !== 'issue' && type !== 'idea') throw new Refusal(400, 'Choose an issue or an idea.');
    if (pictures.length > MAX_PICTURES || !pictures.every((url) => isStoredUpload(database, url))) {
      throw new Refusal(400, 'The screenshots could not be read. Please add them again.');
    }
    if (!asText(description).trim() && pictures.length === 0)
      throw new Refusal(400, 'Write something or add a screenshot first.');
    const report = {
      type,
      description: asText(description).slice(0, 5000),
      pictures: JSON.stringify(pictures),
      page: asText(pageUrl).slice(0, 500),
      opened_at: asText(openedAt).slice(0, 40),
    };
    addOnce(database, context, {
      add: () => database.insert('feedback', { user_id: context.get('user').id, ...report }),
      change: (id) => database.update('feedback', id, report),
    });
    return context.json({ success: true }, 201);
  });
}
