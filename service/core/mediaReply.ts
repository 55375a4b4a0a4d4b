import type { Context } from 'hono';

/** Phones only play sounds and videos that they can request in parts, such as "bytes=0-1". */
export function mediaReply(
  context: Context,
  file: ArrayBuffer | Uint8Array,
  headers: Record<string, string>,
) {
  const content = new Uint8Array(file);
  const size = content.length;
  const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(context.req.header('Range') ?? '') ?? [];
  if (from === undefined) return context.body(content, 200, { ...headers, 'Accept-Ranges': 'bytes' });
  const [start, end] = [Number(from), Math.min(size, to ? Number(to) + 1 : size)];
  if (start >= end) return context.body(null, 416, { 'Content-Range': `bytes */${size}` });
  return context.body(content.slice(start, end), 206, {
    ...headers,
    'Accept-Ranges': 'bytes',
    'Content-Range': `bytes ${start}-${end - 1}/${size}`,
  });
}
