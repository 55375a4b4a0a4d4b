import { build } from '@/platform/build';

/** The shared development app has no map view, so the modules that need one must not be loaded there. */
export const loadMapScreen = async () =>
  build.isDevelopmentHost
    ? (await import('./MapUnavailable')).MapUnavailable
    : (await import('./MapScreen')).MapScreen;
