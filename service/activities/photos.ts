import { type App, type Core, Refusal } from '../core/http';
import { readForm } from '../core/input';
import { ownActivity, visibleActivity } from './store';

const MAX_PHOTO_BYTES = 20_971_520;

const HEIF_BRANDS = new Map([
  ['heic', 'image/heic'],
  ['heix', 'image/heic'],
  ['mif1', 'image/heif'],
  ['msf1', 'image/heif'],
]);

/** The type by the content's own mark: phones name a picture's type by its file name, which may be wrong. */
function pictureType(content: Buffer): string | undefined {
  const mark = content.toString('latin1', 0, 12);
  if (mark.startsWith('\xff\xd8\xff')) return 'image/jpeg';
  if (mark.startsWith('\x89PNG\r\n\x1a\n')) return 'image/png';
  if (mark.startsWith('RIFF') && mark.endsWith('WEBP')) return 'image/webp';
  return mark.slice(4, 8) === 'ftyp' ? HEIF_BRANDS.get(mark.slice(8)) : undefined;
}

interface PhotoRow {
  id: number;
  media_type: string;
  created_at: string;
}

const photoReply = ({ id, media_type, created_at }: PhotoRow) => ({
  id,
  url: `/api/photos/${id}/content`,
  caption: null,
  mediaType: media_type,
  createdAt: created_at,
});

export function registerPhotos(app: App, { database, requireUser }: Core) {
  const path = '/api/mobile/activity/:id{[0-9]+}/photos';

  app.get(path, requireUser, (context) => {
    const activity = visibleActivity(database, Number(context.req.param('id')), context.get('user').id);
    const photos = database.all<PhotoRow>(
      'SELECT id, media_type, created_at FROM photos WHERE activity_id = ? ORDER BY id',
      activity.id,
    );
    return context.json({ photos: photos.map(photoReply) });
  });

  app.post(path, requireUser, async (context) => {
    const activity = ownActivity(database, Number(context.req.param('id')), context.get('user').id);
    const { file } = await readForm(context);
    if (!(file instanceof File)) throw new Refusal(400, 'The photo is missing.');
    if (file.size > MAX_PHOTO_BYTES) throw new Refusal(413, 'This photo is larger than 20 MB.');
    const content = Buffer.from(await file.arrayBuffer());
    const type = pictureType(content);
    if (!type) throw new Refusal(415, 'Choose a JPEG, PNG, WebP or HEIC photo.');
    const photo = database.first<PhotoRow>(
      'INSERT INTO photos (activity_id, media_type, content) VALUES (?, ?, ?) RETURNING id, media_type, created_at',
      activity.id,
      type,
      content,
    );
    return context.json(photoReply(photo!), 201);
  });

  app.get('/api/photos/:id{[0-9]+}/content', requireUser, (context) => {
    const photo = database.first<{ activity_id: number; media_type: string; content: ArrayBuffer }>(
      'SELECT activity_id, media_type, content FROM photos WHERE id = ?',
      Number(context.req.param('id')),
    );
    if (!photo) throw new Refusal(404, 'This photo could not be found.');
    visibleActivity(database, photo.activity_id, context.get('user').id);
    return context.body(photo.content, 200, {
      'Content-Type': photo.media_type,
      'Cache-Control': 'private, max-age=3600',
      'X-Content-Type-Options': 'nosniff',
    });
  });
}
