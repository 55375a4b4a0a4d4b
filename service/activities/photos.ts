import type { Columns, Database } from '../core/database';
import { fileTypeOf, kindOf } from '../core/fileTypes';
import { type App, type Core, Refusal } from '../core/http';
import { addOnce } from '../core/idempotency';
import { readForm } from '../core/input';
import { mediaReply } from '../core/mediaReply';
import { stripLocation } from '../core/photoLocation';
import { pictureOf } from '../pictures';
import {
  type Activity,
  findActivity,
  markActivityChanged,
  maySeeDetail,
  ownActivity,
  visibleActivity,
} from './store';

const MAX_PHOTO_BYTES = 20_971_520;

interface PhotoRow {
  id: number;
  media_type: string;
  caption: string | null;
  created_at: string;
}

const photoReply = ({ id, media_type, caption, created_at }: PhotoRow) => ({
  id,
  url: `/api/photos/${id}/content`,
  caption,
  mediaType: media_type,
  createdAt: created_at,
});

/** The activity's photos and videos that this viewer may see, in the order that the owner chose. */
export function photosSeenBy(database: Database, activity: Activity, viewerId: number) {
  if (!maySeeDetail(activity, viewerId, 'photos')) return [];
  return database
    .all<PhotoRow>(
      'SELECT id, media_type, caption, created_at FROM photos WHERE activity_id = ? ORDER BY position, id',
      activity.id,
    )
    .map(photoReply);
}

export function addPhoto(database: Database, activityId: number, photo: Columns) {
  const next = database.first<{ position: number }>(
    'SELECT coalesce(max(position) + 1, 0) AS position FROM photos WHERE activity_id = ?',
    activityId,
  )!;
  return database.insert('photos', { activity_id: activityId, ...next, ...photo });
}

export function registerPhotos(app: App, { database, requireUser, allowVisitors }: Core) {
  const path = '/api/mobile/activity/:id{[0-9]+}/photos' as const;

  app.get(path, allowVisitors, (context) => {
    const viewerId = context.get('viewerId');
    const activity = visibleActivity(database, Number(context.req.param('id')), viewerId);
    return context.json({ photos: photosSeenBy(database, activity, viewerId) });
  });

  app.post(path, requireUser, async (context) => {
    const userId = context.get('user').id;
    const { file } = await readForm(context);
    if (!(file instanceof File)) throw new Refusal(400, 'The photo is missing.');
    if (file.size > MAX_PHOTO_BYTES) throw new Refusal(413, 'This photo is larger than 20 MB.');
    const content = stripLocation(Buffer.from(await file.arrayBuffer()));
    const type = fileTypeOf(content);
    if (!type || !['image', 'video'].includes(kindOf(type))) {
      throw new Refusal(415, 'Choose a photo (JPEG, PNG, WebP or HEIC) or a video.');
    }
    const activity = ownActivity(database, Number(context.req.param('id')), userId);
    const id = addOnce(database, context, {
      add: () => addPhoto(database, activity.id, { media_type: type, content }),
    });
    const photo = photosSeenBy(database, activity, userId).find((each) => each.id === id);
    return context.json({ ...photo, updatedAt: markActivityChanged(database, activity.id) }, 201);
  });

  app.delete(`${path}/:photoId{[0-9]+}`, requireUser, (context) => {
    const activity = ownActivity(database, Number(context.req.param('id')), context.get('user').id);
    database.run(
      'DELETE FROM photos WHERE id = ? AND activity_id = ?',
      Number(context.req.param('photoId')),
      activity.id,
    );
    return context.json({ updatedAt: markActivityChanged(database, activity.id) });
  });

  app.get('/api/photos/:id{[0-9]+}/content', allowVisitors, async (context) => {
    const photo = database.first<{
      activity_id: number;
      media_type: string;
      content: ArrayBuffer;
      painting: string | null;
    }>(
      'SELECT activity_id, media_type, content, painting FROM photos WHERE id = ?',
      Number(context.req.param('id')),
    );
    const viewerId = context.get('viewerId');
    const activity = photo && findActivity(database, photo.activity_id, viewerId);
    if (!activity || !maySeeDetail(activity, viewerId, 'photos')) {
      throw new Refusal(404, 'This photo could not be found.');
    }
    const content = photo.painting ? await pictureOf(database, photo.painting) : photo.content;
    return mediaReply(context, content, {
      'Content-Type': photo.media_type,
      'Cache-Control': 'private, max-age=3600',
      'X-Content-Type-Options': 'nosniff',
    });
  });
}
