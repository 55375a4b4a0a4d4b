import { type Database, type Migration, migrate } from '../core/database';
import { type App, type Core, Refusal } from '../core/http';
import { PAINTERS, type PaintJob, paintInWorker } from './painters';

const USUAL = { width: 840, height: 560 };
const [SMALLEST_PX, LARGEST_PX] = [64, 1600];

const pictureTables: Migration[] = [
  `CREATE TABLE paintings (
     name TEXT NOT NULL,
     width INTEGER NOT NULL,
     height INTEGER NOT NULL,
     content BLOB NOT NULL,
     PRIMARY KEY (name, width, height)
   ) STRICT`,
];

/** Pictures that are being drawn now. Further requests for one of them wait for the same result. */
const inProgress = new Map<string, Promise<Uint8Array<ArrayBuffer>>>();

function paintOnce(order: PaintJob) {
  const key = Object.values(order).join(' ');
  const painting = inProgress.get(key) ?? paintInWorker(order).finally(() => inProgress.delete(key));
  inProgress.set(key, painting);
  return painting;
}

/** The picture as a JPEG. Drawing it takes over half a second, so it is done on first use and then stored. */
export function pictureOf(database: Database, name: string, { width, height } = USUAL) {
  const kept = database.first<{ content: ArrayBuffer }>(
    'SELECT content FROM paintings WHERE name = ? AND width = ? AND height = ?',
    name,
    width,
    height,
  )?.content;
  return (
    kept ??
    paintOnce({ name, width, height }).then((content) => {
      // Another request, or a second service on this database, may have stored it already.
      const row = 'INSERT OR IGNORE INTO paintings (name, width, height, content) VALUES (?, ?, ?, ?)';
      database.run(row, name, width, height, content);
      return content;
    })
  );
}

const PORTRAIT = { width: 240, height: 240 };

/** Made-up people have a small landscape as their profile picture. */
export const portraitOf = (name: string) =>
  `/practice/pictures/${name}.jpg?w=${PORTRAIT.width}&h=${PORTRAIT.height}`;

/** Draws the demonstration's pictures before anybody opens them: profile pictures, then the newest photos. */
export async function paintInAdvance(database: Database) {
  const portraits = database.all<{ image: string }>(
    "SELECT image FROM users WHERE image LIKE '/practice/pictures/%'",
  );
  const photos = database.all<{ painting: string }>(
    `SELECT painting FROM photos JOIN activities ON activities.id = activity_id
     WHERE painting IS NOT NULL ORDER BY start_time DESC`,
  );
  const orders = [
    ...portraits.map(({ image }) => [/([^/]+)\.jpg/.exec(image)![1]!, PORTRAIT] as const),
    ...photos.map(({ painting }) => [painting, USUAL] as const),
  ].values();
  // All threads take their pictures from this one list. A picture that a user opens meanwhile is drawn next.
  const work = async () => {
    for (const [name, size] of orders) {
      try {
        await pictureOf(database, name, size);
      } catch (error) {
        // Not fatal: the picture is drawn when somebody opens it.
        console.error(error);
      }
    }
  };
  await Promise.all(Array.from({ length: PAINTERS }, work));
}

/** Generated landscapes, such as "/practice/pictures/helvellyn.dawn.2.jpg". */
export function registerPictures(app: App, { database }: Core) {
  migrate(database, 'pictures', pictureTables);

  app.get('/practice/pictures/:name{[a-z0-9.-]{1,80}\\.jpg}', async (context) => {
    const sizeOf = (name: string, usual: number) => {
      const size = Number(context.req.query(name) ?? usual);
      if (!Number.isInteger(size) || size < SMALLEST_PX || size > LARGEST_PX) {
        throw new Refusal(400, `A picture measures from ${SMALLEST_PX} to ${LARGEST_PX} pixels each way.`);
      }
      return size;
    };
    const size = { width: sizeOf('w', USUAL.width), height: sizeOf('h', USUAL.height) };
    const picture = await pictureOf(database, context.req.param('name').slice(0, -'.jpg'.length), size);
    return context.body(new Uint8Array(picture), 200, {
      'Content-Type': 'image/jpeg',
      'Content-Length': String(picture.byteLength),
      'Cache-Control': 'public, max-age=86400',
    });
  });
}
