import { useIsFocused } from 'expo-router';
import { useEffect, useEffectEvent } from 'react';

/** Browsers have no back key. Their Back button leaves the page, and can't be handled here. */
export function useBackKey(_handler: () => boolean) {}

/** Handles the Escape key while the screen is in front. If a dialog is open, Escape closes only that. */
export function useCloseKey(handler: () => boolean) {
  const isInFront = useIsFocused();
  const press = useEffectEvent(handler);
  useEffect(() => {
    if (!isInFront) return;
    const listen = (event: KeyboardEvent) => {
      if (event.key !== 'Escape' || event.defaultPrevented) return;
      if (!document.querySelector('[aria-modal="true"], dialog[open]') && press()) event.preventDefault();
    };
    // Listens in the capture phase, because text fields don't let key events bubble.
    document.addEventListener('keydown', listen, true);
    return () => document.removeEventListener('keydown', listen, true);
  }, [isInFront]);
}
