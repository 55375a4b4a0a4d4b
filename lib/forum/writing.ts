import { webApi } from '@/lib/api/address';
import { jsonBody } from '@/lib/api/client';
import { createIdempotencyKeys, type IdempotencyKeys } from '@/lib/api/idempotencyKeys';
import { requestAsUser } from '@/lib/session/asUser';
import { type DraftFiles, uploadDraftFiles } from './draftFiles';

/** The post or reply that an action applies to. Users see a reply as a "comment". */
export interface ForumContentTarget {
  kind: 'post' | 'reply';
  id: number;
  /** Only needed for editing. */
  title?: string;
  body?: string;
  hasAttachments?: boolean;
}

const pathOf = ({ kind, id }: ForumContentTarget) => `/forum/${kind === 'post' ? 'posts' : 'replies'}/${id}`;

/**
 * Returns a function that uploads a form's files and then posts its text with them. If only the answer was
 * lost, a retry with the same content doesn't create a second post.
 */
export function createSubmission(path: string) {
  const keys = createIdempotencyKeys();
  return async (files: DraftFiles, content: object) =>
    files.lockWhile(async () => {
      const body = { ...content, attachments: await uploadDraftFiles(files) };
      await requestAsUser(path, await keys.add(jsonBody(body), JSON.stringify(body)));
      keys.renew();
      await files.clear();
    });
}

export const deleteContent = (target: ForumContentTarget) =>
  requestAsUser(pathOf(target), { method: 'DELETE' });

export const saveContent = (target: ForumContentTarget, title: string, body: string) =>
  requestAsUser(
    pathOf(target),
    jsonBody(
      target.kind === 'post' ? { title: title.trim(), body: body.trim() } : { body: body.trim() },
      'PATCH',
    ),
  );

export async function reportContent(
  target: ForumContentTarget,
  { reason, details }: { reason: string; details: string },
  keys: IdempotencyKeys,
) {
  const request = await keys.add(jsonBody({ reason, details: details.trim() }));
  await requestAsUser(webApi(`${pathOf(target)}/report`), request);
}
