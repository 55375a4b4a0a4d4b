import { useState } from 'react';
import { useIsFocused } from '@/platform/screenFocus';

/**
 * A window lies over every screen. One that is wanted late waits until its own screen is in front, so that it covers
 * nobody's map or recording. Once open it stays, with all that is written in it.
 */
export function useInFront(isWanted: boolean): boolean {
  const isInFront = useIsFocused();
  const [wasOpen, setOpen] = useState(false);
  const isOpen = isWanted && (wasOpen || isInFront);
  if (isOpen !== wasOpen) setOpen(isOpen);
  return isOpen;
}
