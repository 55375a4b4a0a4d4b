import { webApi } from '@/lib/api/address';
import { jsonBody } from '@/lib/api/client';
import { requestAsUser } from '@/lib/session/asUser';
import type { AutoRouteAlternative } from './generation';

const TIMEOUT_MS = 30_000;
const MAX_BYTES = 4 * 1024 ** 2;

const PREVIEW_SIZE = { width: 640, height: 180 };

const toDataUrl = (picture: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result));
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(picture);
  });

async function readPicture(reply: Response): Promise<string> {
  if (Number(reply.headers.get('content-length')) > MAX_BYTES) throw new Error('The picture is too large.');
  const picture = await reply.blob();
  if (picture.size > MAX_BYTES) throw new Error('The picture is too large.');
  return toDataUrl(picture);
}

/** Loads the service's map preview of a suggested route, as a data URL. */
export async function fetchRoutePreview(
  { geometry, colour }: AutoRouteAlternative,
  signal: AbortSignal,
): Promise<string> {
  const reply = await requestAsUser(webApi('/static-maps/previews'), {
    ...jsonBody({ geometry, colour, ...PREVIEW_SIZE }),
    timeoutMs: TIMEOUT_MS,
    signal,
    readBody: readPicture,
  });
  return reply.text();
}
