import type { BuildInfo } from './build.types';

export const build = {
  // The service that delivered the page is the one to talk to.
  serviceOrigin: process.env.EXPO_PUBLIC_SERVICE_ORIGIN || globalThis.location?.origin || 'http://localhost',
  version: '1.0.0',
  versionCode: 1,
  applicationId: 'com.scarrowden.app',
  isStoreBuild: false,
  system: 'web',
  isDevelopmentHost: false,
} satisfies BuildInfo;
