import { useState } from 'react';
import { useIsFocused } from '@/platform/screenFocus';

/**
 * Whether a modal may open now. Modals cover every screen, so one that is requested late waits until its own
 * screen is in front. Once open, it stays open, so that no text in it is lost.
 */
export function useModalVisibility(isWanted: boolean): boolean {
  const isInFront = useIsFocused();
  const [wasOpen, setOpen] = useState(false);
  const isOpen = isWanted && (wasOpen || isInFront);
  if (isOpen !== wasOpen) setOpen(isOpen);
  return isOpen;
}
