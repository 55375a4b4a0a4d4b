import { basename } from 'node:path';
import type { Context } from 'hono';
import { type Database, type Migration, migrate } from './database';
import { type FileKind, fileTypeOf, kindOf } from './fileTypes';
import { type App, type Core, type Env, Refusal } from './http';
import { addOnce } from './idempotency';
import { readForm } from './input';
import { mediaReply } from './mediaReply';
import { stripLocation } from './photoLocation';
import { newToken } from './secrets';

const uploadTables: Migration[] = [
  `CREATE TABLE uploads (
     key TEXT PRIMARY KEY,
     user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
     name TEXT NOT NULL,
     media_type TEXT NOT NULL,
     content BLOB NOT NULL,
     created_at TEXT NOT NULL DEFAULT (strftime('%Y-%m-%dT%H:%M:%fZ'))
   ) STRICT`,
];

const MEBIBYTE = 1024 * 1024;

interface Limits {
  kinds: FileKind[];
  maxMebibytes: number;
  /** The form field that holds the file. */
  field?: string;
}

/** Phones percent-encode file names in forms. */
function plainName(name: string): string {
  try {
    return decodeURIComponent(name);
  } catch {
    return name;
  }
}

/** Reads the file of a form. Refuses files that are too large or of the wrong kind. */
export async function readFile(context: Context, { kinds, maxMebibytes, field = 'file' }: Limits) {
  const file = (await readForm(context))[field];
  if (!(file instanceof File) || file.size === 0) throw new Refusal(400, 'This file is empty or missing.');
  if (file.size > maxMebibytes * MEBIBYTE) {
    throw new Refusal(413, `This file is larger than ${maxMebibytes} MB.`);
  }
  const content = Buffer.from(await file.arrayBuffer());
  const found = fileTypeOf(content) ?? 'application/octet-stream';
  // MP4 and WebM files can also hold only sound. The content doesn't show it, so the sender's type decides.
  const isSound = file.type.startsWith('audio/') && /^video\/(mp4|webm)$/.test(found);
  const type = isSound ? found.replace('video', 'audio') : found;
  const kind = kindOf(type);
  if (!kinds.includes(kind)) throw new Refusal(415, 'This kind of file cannot be sent here.');
  return { name: basename(plainName(file.name)).slice(-200) || 'file', type, kind, content };
}

type SentFile = Awaited<ReturnType<typeof readFile>>;

const addUpload = (database: Database, userId: number, { name, type, content }: SentFile): number =>
  database.insert('uploads', {
    key: newToken(),
    user_id: userId,
    name,
    media_type: type,
    content: stripLocation(content),
  });

function addressOf(database: Database, id: number): string {
  const { key, name } = database.first<{ key: string; name: string }>(
    'SELECT key, name FROM uploads WHERE rowid = ?',
    id,
  )!;
  return `/uploads/${key}/${encodeURIComponent(name)}`;
}

/** Stores a file and returns its address. Nobody can guess the address, so it needs no further protection. */
export const storeUpload = (database: Database, userId: number, file: SentFile): string =>
  addressOf(database, addUpload(database, userId, file));

/** Like `storeUpload`, for a file that the app may send again after a lost answer. */
export const storeUploadOnce = (database: Database, context: Context<Env>, file: SentFile): string =>
  addressOf(
    database,
    addOnce(database, context, { add: () => addUpload(database, context.get('user').id, file) }),
  );

/** Whether an address is that of a stored file. The app must not load pictures from anywhere else. */
export function isStoredUpload(database: Database, url: string): boolean {
  const [, , key = ''] = url.split('/');
  const upload = database.first<{ id: number }>('SELECT rowid AS id FROM uploads WHERE key = ?', key);
  return upload !== undefined && addressOf(database, upload.id) === url;
}

export function registerUploads(app: App, { database }: Core) {
  migrate(database, 'uploads', uploadTables);

  app.get('/uploads/:key{[0-9a-f]+}/:name?', (context) => {
    const upload = database.first<{ name: string; media_type: string; content: ArrayBuffer }>(
      'SELECT name, media_type, content FROM uploads WHERE key = ?',
      context.req.param('key'),
    );
    if (!upload) throw new Refusal(404, 'This file could not be found.');
    const isMedia = ['image', 'video', 'audio'].includes(kindOf(upload.media_type));
    return mediaReply(context, upload.content, {
      'Content-Type': upload.media_type,
      // Files of other kinds are only downloaded. Opened as a page, they could act as the service.
      'Content-Disposition': `${isMedia ? 'inline' : 'attachment'}; filename*=UTF-8''${encodeURIComponent(upload.name)}`,
      'X-Content-Type-Options': 'nosniff',
      'Cache-Control': 'private, max-age=86400',
    });
  });
}
