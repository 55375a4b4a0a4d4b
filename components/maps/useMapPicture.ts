import { useState } from 'react';

const FADE_MS = 180;
/** The phone's own sketch stays until the picture covers it, also on a busy phone: nothing goes dark in between. */
const COVERED_AFTER_MS = 2000;

/** How far the service's picture of a route has come, and what the `Picture` needs that fades in over the sketch. */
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
