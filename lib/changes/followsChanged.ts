import { createSignal } from '@/lib/signal';

/** The user has followed or unfollowed somebody, so their feed now contains other walks. */
export const followsChanged = createSignal();

/** The user has accepted somebody's request to follow them. */
export const followerAccepted = createSignal();
