import { type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react';
import type { LngLat } from '@/lib/geo';
import type { MapHandle } from '@/platform/mapView.types';

const GLIDE_MS = 300;
const RETURN_MS = 700;
/** The map may report our own moves a little after they have ended. */
const MIN_OWN_MOVE_MS = 400;
/** A map that was hidden needs a moment before its camera can be moved. */
const SETTLING_MS = 100;

/** Keeps the camera on the user's position until the user moves the map. `follow` starts this again. */
export function useFollowCamera(map: RefObject<MapHandle | null>, position: LngLat | null, visible: boolean) {
  const [following, setFollowing] = useState(true);
  const ownMoveUntil = useRef(0);
  const [lng, lat] = position ?? [];

  function centre(durationMs: number) {
    if (!position) return;
    ownMoveUntil.current = performance.now() + Math.max(durationMs, MIN_OWN_MOVE_MS);
    map.current?.move({ center: position, durationMs });
  }

  const isFollowing = useEffectEvent(() => following);
  const jump = useEffectEvent(() => centre(0));
  const glide = useEffectEvent(() => centre(GLIDE_MS));
  useEffect(() => {
    if (lng !== undefined && lat !== undefined && isFollowing()) glide();
  }, [lng, lat]);

  useEffect(() => {
    if (!visible) return;
    let isShown = true;
    const timer = setTimeout(async () => {
      if (isFollowing()) return jump();
      // A map that was laid out while hidden draws nothing until its camera moves.
      const region = await map.current?.region().catch(() => undefined);
      if (region && isShown && !isFollowing()) map.current?.move({ center: region.center, durationMs: 0 });
    }, SETTLING_MS);
    return () => {
      isShown = false;
      clearTimeout(timer);
    };
  }, [visible, map]);

  return {
    following,
    settle: () => {
      if (following) requestAnimationFrame(() => centre(0));
    },
    /** Call this when the user touches the map. */
    release: () => {
      ownMoveUntil.current = 0;
      setFollowing(false);
    },
    regionChanged: ({ byUser }: { byUser: boolean }) => {
      if (byUser && performance.now() > ownMoveUntil.current) setFollowing(false);
    },
    follow: () => {
      setFollowing(true);
      centre(RETURN_MS);
    },
  };
}
