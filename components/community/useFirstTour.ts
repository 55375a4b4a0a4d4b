import { useEffect, useState } from 'react';
import { hasSeenAccountTour, takeAccountTourPending } from '@/lib/session/tour';
import type { ListItem } from '@/lib/ui/edits';
import type { Pages } from '@/lib/ui/pages';
import { usePagesState } from '@/lib/ui/useLoad';
import { useIsFocused } from '@/platform/screenFocus';

/** Opens the tour for a new account once the feed has answered, and only while the feed is in front. */
export function useFirstTour<Item extends ListItem>(pages: Pages<Item>) {
  const [isOpen, setOpen] = useState(false);
  const { items, failed } = usePagesState(pages);
  const isReady = useIsFocused() && (items !== undefined || failed !== null);
  useEffect(() => {
    if (!isReady) return;
    let isLeft = false;
    Promise.all([hasSeenAccountTour(), takeAccountTourPending()]).then(
      ([isSeen, isPending]) => !isLeft && (!isSeen || isPending) && setOpen(true),
      () => {},
    );
    return () => {
      isLeft = true;
    };
  }, [isReady]);
  return { isOpen, close: () => setOpen(false) };
}
