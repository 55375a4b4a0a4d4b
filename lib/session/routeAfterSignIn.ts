import type { RecoveryStatus } from '@/lib/recording/types';

/** The route that the user was going to, or else an unfinished recording, or else the feed. */
export const routeAfterSignIn = (returnRoute: string | null, recovered: RecoveryStatus): string =>
  // Not "/record": that screen has no tab bar, so the user couldn't leave it before the walk ends.
  returnRoute ?? (recovered === 'none' ? '/(tabs)/' : '/(tabs)/record');
