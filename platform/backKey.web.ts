import { useIsFocused } from 'expo-router';
import { useEffect, useEffectEvent } from 'react';

/** A browser has no such key: its own Back leaves the page. */
export function useBackKey(_handler: () => boolean) {}

/** The Escape key while the screen is in front. It closes windows first, which see to that themselves. */
export function useCloseKey(handler: () => boolean) {
  const isInFront = useIsFocused();
  const press = useEffectEvent(handler);
  useEffect(() => {
    if (!isInFront) return;
    const listen = (event: KeyboardEvent) => {
      if (event.key !== 'Escape' || event.defaultPrevented) return;
      if (!document.querySelector('[aria-modal="true"], dialog[open]') && press()) event.preventDefault();
    };
    // First of all: text fields keep their keys to themselves.
    document.addEventListener('keydown', listen, true);
    return () => document.removeEventListener('keydown', listen, true);
  }, [isInFront]);
}
