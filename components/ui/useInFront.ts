import { useState } from 'react';
import { useIsFocused } from '@/platform/screenFocus';

/**
 * Whether a window may open now. Windows cover every screen, so one that is asked for late waits until its own screen
 * is in front. Once open it stays open, with all that is written in it.
 */
export function useInFront(isWanted: boolean): boolean {
  const isInFront = useIsFocused();
  const [wasOpen, setOpen] = useState(false);
  const isOpen = isWanted && (wasOpen || isInFront);
  if (isOpen !== wasOpen) setOpen(isOpen);
  return isOpen;
}
