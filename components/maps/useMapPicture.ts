import { useState } from 'react';

const FADE_MS = 180;
/**
 * How long the phone's own drawing stays visible after the picture has loaded. The picture fades in on top of it, which
 * can take longer on a busy phone.
 */
const COVERED_AFTER_MS = 2000;

/**
 * Follows the loading of a route's picture. `picture` contains the props for the `Picture` that fades in on top of the
 * phone's own drawing.
 */
export function useMapPicture() {
  const [state, setState] = useState<'loading' | 'loaded' | 'failed'>('loading');
  return {
    state,
    picture: {
      fadeMs: FADE_MS,
      onLoad: () => setTimeout(() => setState('loaded'), COVERED_AFTER_MS),
      onError: () => setState('failed'),
    },
  };
}
