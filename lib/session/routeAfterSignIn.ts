import type { RecoveryStatus } from '@/lib/recording/types';

/** Back to where the walker was going, else to the walk that still has to be finished, else to the feed. */
export const routeAfterSignIn = (returnRoute: string | null, recovered: RecoveryStatus): string =>
  // The recorder without the tabs has no way out until the walk ends.
  returnRoute ?? (recovered === 'none' ? '/(tabs)/' : '/(tabs)/record');
