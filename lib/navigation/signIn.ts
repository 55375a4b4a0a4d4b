import { navigation } from '@/platform/navigation';
import { signInRoute } from './returnRoutes';

/**
 * Opens the sign-in screen, which leads on to the given route after the sign-in. If a sign-in screen is
 * already open below, this goes back to it. With two of them, the first Back would seem to do nothing.
 */
export const openSignIn = (returnTo: string | null = null) => navigation.backTo(signInRoute(returnTo));
