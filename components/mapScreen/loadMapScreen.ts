import { build } from '@/platform/build';

/** The shared development app has no map view: what needs one mustn't even be loaded there. */
export const loadMapScreen = async () =>
  build.isDevelopmentHost
    ? (await import('./MapUnavailable')).MapUnavailable
    : (await import('./MapScreen')).MapScreen;
