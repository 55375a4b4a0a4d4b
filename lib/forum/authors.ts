import type { ForumPost, ForumUser } from './posts';

// They stand for people who have left, and for replies that are gone.
const NOBODY = ['former-member', 'deleted-reply'];

/** How an author is shown: members can give the forum a name and a picture of its own. */
export function shownAuthor(user: ForumUser | null, otherwise = 'Walker') {
  return {
    name: user?.profile?.name ?? user?.name ?? otherwise,
    image: user?.profile?.image ?? user?.image ?? null,
    /** Null without a profile to open. */
    profileId: user?.id && !NOBODY.includes(user.id) ? user.id : null,
  };
}

/** What a viewer may do with a post or reply, besides what the service allows them on others' behalf. */
export function rightsOf({ user, canManage }: Pick<ForumPost, 'user' | 'canManage'>, viewerId?: string) {
  const authorId = user?.id;
  return {
    mayManage: viewerId !== undefined && (canManage || viewerId === authorId),
    mayReport: !!viewerId && !!authorId && viewerId !== authorId,
  };
}
