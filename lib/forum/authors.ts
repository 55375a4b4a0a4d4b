import type { ForumPost, ForumUser } from './posts';

// The service uses these ids for former members and for deleted replies.
const NOBODY = ['former-member', 'deleted-reply'];

/** The name and picture to show for an author. Members can have separate ones for the forum. */
export function shownAuthor(user: ForumUser | null, otherwise = 'Walker') {
  return {
    name: user?.profile?.name ?? user?.name ?? otherwise,
    image: user?.profile?.image ?? user?.image ?? null,
    /** Null if there is no profile to open. */
    profileId: user?.id && !NOBODY.includes(user.id) ? user.id : null,
  };
}

/** What the viewer may do. Authors manage their own posts, and the service can allow others to as well. */
export function permissionsFor(
  { user, canManage }: Pick<ForumPost, 'user' | 'canManage'>,
  viewerId?: string,
) {
  const authorId = user?.id;
  return {
    mayManage: viewerId !== undefined && (canManage || viewerId === authorId),
    mayReport: !!viewerId && !!authorId && viewerId !== authorId,
  };
}
