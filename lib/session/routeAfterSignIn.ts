import { authenticatedLaunchRoute } from '@/lib/navigation/launch';
import type { RecoveryStatus } from '@/lib/recording/types';

/** Back to where the walker was going, else to the walk that still has to be finished, else to the feed. */
export const routeAfterSignIn = (returnRoute: string | null, recovered: RecoveryStatus): string =>
  returnRoute ?? authenticatedLaunchRoute(recovered);
