import { navigation } from '@/platform/navigation';
import { signInRoute } from './returnRoutes';

/**
 * Asks a signed-out user to sign in, with the way back to the route when there is one. A sign-in screen that is open
 * below is gone back to: on top of another, the first Back would seem to do nothing.
 */
export const openSignIn = (returnTo: string | null = null) => navigation.backTo(signInRoute(returnTo));
