import { useEffect, useState } from 'react';
import { useOneTimeParams } from '@/components/navigation/useOneTimeParams';
import type { createHomeFeed, FeedTarget } from '@/lib/community/homeFeed';
import { usePagesState } from '@/lib/ui/useLoad';

const PARAMS = ['activityId', 'commentId', 'openComments', 'notificationTarget', 'feedFilter'] as const;

/** Long enough to scroll to the card, highlight it and open its comments. */
const SHOWN_MS = 2500;

/**
 * Shows the activity that a link points to. Its card is loaded into the feed and highlighted once. After
 * that, it is a card like any other.
 */
export function useFeedTarget(feed: ReturnType<typeof createHomeFeed>) {
  const [target, setTarget] = useState<FeedTarget | null>(null);
  useOneTimeParams(PARAMS, ({ activityId, commentId, openComments, notificationTarget }) => {
    if (!activityId) return;
    const key = notificationTarget || `${activityId}-${commentId || 'activity'}`;
    setTarget({ activityId, commentId, openComments: openComments === '1', key: `${key} ${Date.now()}` });
    feed.show(activityId);
  });

  const { items } = usePagesState(feed.pages);
  const isThere = target !== null && items?.some(({ id }) => id === target.activityId);
  const shownKey = isThere && target.key;
  useEffect(() => {
    if (!shownKey) return;
    const timer = setTimeout(setTarget, SHOWN_MS, null);
    return () => clearTimeout(timer);
  }, [shownKey]);

  return (
    target && {
      ...target,
      card: {
        notificationHighlighted: true,
        openComments: target.openComments,
        targetCommentId: target.commentId || undefined,
      },
    }
  );
}
