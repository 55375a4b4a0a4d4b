import { createSignal } from '@/lib/signal';

/** The user follows somebody, or no longer does: the feed holds other walks now. */
export const followsChanged = createSignal();

/** The user has let somebody follow them. */
export const followerAccepted = createSignal();
