import type { Database } from '../core/database';
import { type App, type Core, Refusal } from '../core/http';
import { addOnce } from '../core/idempotency';
import { asText, isFields, isId, readBody, text } from '../core/input';
import { isStoredUpload } from '../core/uploads';
import { notify } from '../notifications/notify';
import { attachmentsOf } from './replies';
import { CATEGORIES, TOPICS } from './topics';
import { mayManage, postSeenBy, type Viewer, viewerOf } from './visiblePosts';

const MAX_ATTACHMENTS = 4;
const MAX_TOPICS = 3;
const NEEDS_TITLE = 'Give your post a title of up to 160 characters.';
const NEEDS_TEXT = 'Write something first.';

interface Attachment {
  url: string;
  type: 'image' | 'gpx';
  name: string;
}

/** Only accepts files that were uploaded to this service. */
function readAttachments(database: Database, value: unknown): Attachment[] {
  const list = Array.isArray(value) ? value.filter(isFields) : [];
  if (list.length > MAX_ATTACHMENTS) throw new Refusal(400, `You can add up to ${MAX_ATTACHMENTS} files.`);
  return list.map(({ url, type, name }) => {
    if (!isStoredUpload(database, asText(url))) throw new Refusal(400, 'Please add your files again.');
    return { url: asText(url), type: type === 'gpx' ? 'gpx' : 'image', name: asText(name).slice(0, 500) };
  });
}

const readTitle = (value: unknown) => text(value, 160, NEEDS_TITLE).trim();

/** The text may only be empty if the reply has files. */
function readReply(value: unknown, hasFiles: boolean): string {
  const body = asText(value).trim().slice(0, 10_000);
  if (!body && !hasFiles) throw new Refusal(400, NEEDS_TEXT);
  return body;
}

export function registerWriting(app: App, { database, requireUser }: Core) {
  const attach = (column: 'post_id' | 'reply_id', id: number, files: Attachment[]) => {
    for (const file of files) database.insert('forum_attachments', { [column]: id, ...file });
  };

  app.post('/api/mobile/forum/posts', requireUser, async (context) => {
    const body = await readBody(context);
    const files = readAttachments(database, body.attachments);
    const topics = (Array.isArray(body.topics) ? body.topics : []).filter((slug) => TOPICS.has(slug));
    const row = {
      user_id: context.get('user').id,
      title: readTitle(body.title),
      body: text(body.bodyText, 20_000, NEEDS_TEXT).trim(),
      category: CATEGORIES.has(asText(body.categorySlug)) ? asText(body.categorySlug) : '',
      topics: JSON.stringify(topics.slice(0, MAX_TOPICS)),
      fell_name: asText(body.fellName).slice(0, 200) || null,
      fell_slug: asText(body.fellSlug).slice(0, 200) || null,
      fell_classification: asText(body.fellClassification).slice(0, 200) || null,
      national_park: asText(body.nationalPark).slice(0, 100) || null,
      area: asText(body.area).slice(0, 200) || null,
    };
    const id = addOnce(database, context, {
      add: () => {
        const postId = database.insert('forum_posts', row);
        attach('post_id', postId, files);
        return postId;
      },
      change: () => {},
    });
    return context.json({ id }, 201);
  });

  const ownPost = (id: string, viewer: Viewer) => {
    const post = postSeenBy(database, Number(id), viewer);
    if (!mayManage(post, viewer)) throw new Refusal(403, 'Only the author can change this post.');
    return post;
  };

  app.patch('/api/mobile/forum/posts/:id{[0-9]+}', requireUser, async (context) => {
    const { title, body } = await readBody(context);
    database.update('forum_posts', ownPost(context.req.param('id'), viewerOf(context)).id, {
      title: readTitle(title),
      body: text(body, 20_000, NEEDS_TEXT).trim(),
    });
    return context.json({ success: true });
  });

  app.delete('/api/mobile/forum/posts/:id{[0-9]+}', requireUser, (context) => {
    const { id } = ownPost(context.req.param('id'), viewerOf(context));
    database.run('DELETE FROM forum_posts WHERE id = ?', id);
    return context.json({ success: true });
  });

  app.post('/api/mobile/forum/posts/:id{[0-9]+}/replies', requireUser, async (context) => {
    const viewer = viewerOf(context);
    const { content, parentId, attachments } = await readBody(context);
    const post = postSeenBy(database, Number(context.req.param('id')), viewer);
    if (post.is_locked) throw new Refusal(403, 'This post is closed to new replies.');
    const files = readAttachments(database, attachments);
    const body = readReply(content, files.length > 0);
    const parent = isId(parentId)
      ? database.first<{ user_id: number | null }>(
          'SELECT user_id FROM forum_replies WHERE id = ? AND post_id = ?',
          parentId,
          post.id,
        )
      : null;
    if (parent === undefined) throw new Refusal(404, 'This comment is no longer here.');
    const id = addOnce(database, context, {
      add: () => {
        const parent_id = isId(parentId) ? parentId : null;
        const replyId = database.insert('forum_replies', {
          post_id: post.id,
          parent_id,
          user_id: viewer.id,
          body,
        });
        attach('reply_id', replyId, files);
        tell([post.user_id, parent?.user_id], viewer.id, { postId: post.id, replyId });
        return replyId;
      },
      change: () => {},
    });
    return context.json({ id }, 201);
  });

  function tell(
    people: (number | null | undefined)[],
    actorId: number,
    { postId, replyId }: { postId: number; replyId: number },
  ) {
    for (const userId of new Set(people)) {
      if (!userId) continue;
      const about = { forumPostId: postId, forumReplyId: replyId };
      const message = 'replied in the Mountain Forum';
      notify(database, { to: userId, from: actorId, type: 'forum_reply', message, ...about });
    }
  }

  const ownReply = (id: string, viewer: Viewer) => {
    const reply = database.first<{ id: number; user_id: number | null }>(
      'SELECT id, user_id FROM forum_replies WHERE id = ? AND deleted_at IS NULL',
      Number(id),
    );
    if (!reply) throw new Refusal(404, 'This comment is no longer here.');
    if (!mayManage(reply, viewer)) throw new Refusal(403, 'Only the author can change this comment.');
    return reply;
  };

  app.patch('/api/mobile/forum/replies/:id{[0-9]+}', requireUser, async (context) => {
    const { body } = await readBody(context);
    const { id } = ownReply(context.req.param('id'), viewerOf(context));
    const hasFiles = attachmentsOf(database, 'reply_id', id).length > 0;
    database.update('forum_replies', id, { body: readReply(body, hasFiles) });
    return context.json({ success: true });
  });

  app.delete('/api/mobile/forum/replies/:id{[0-9]+}', requireUser, (context) => {
    const { id } = ownReply(context.req.param('id'), viewerOf(context));
    database.update('forum_replies', id, { deleted_at: new Date().toISOString() });
    return context.json({ success: true });
  });
}
