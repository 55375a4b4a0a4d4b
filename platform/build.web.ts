import { expo } from '../app.json';
import type { BuildInfo } from './build.types';

export const build = {
  // The service that delivered the page is the one to talk to.
  serviceOrigin: process.env.EXPO_PUBLIC_SERVICE_ORIGIN || globalThis.location?.origin || 'http://localhost',
  version: expo.version,
  versionCode: expo.android.versionCode,
  applicationId: expo.android.package,
  isStoreBuild: false,
  system: 'web',
  isDevelopmentHost: false,
} satisfies BuildInfo;
