import { expo } from '../app.json';
import type { BuildInfo } from './build.types';

// The app talks to the service that delivered the page. That service also stands in for the third-party ones.
const pageOrigin = globalThis.location?.origin || 'http://localhost';

export const IS_PUBLIC_ANDROID_STORE_BUILD = false;

export const build = {
  serviceOrigin: process.env.EXPO_PUBLIC_SERVICE_ORIGIN || pageOrigin,
  elevationOrigin: process.env.EXPO_PUBLIC_ELEVATION_ORIGIN || pageOrigin,
  geocodingOrigin: process.env.EXPO_PUBLIC_GEOCODING_ORIGIN || pageOrigin,
  version: expo.version,
  codeVersion: expo.version,
  nativeVersion: null,
  buildNumber: String(expo.android.versionCode),
  applicationId: expo.android.package,
  system: 'web',
  isDevelopmentHost: false,
  streetsOrigin: process.env.EXPO_PUBLIC_STREETS_ORIGIN || pageOrigin,
  satelliteOrigin: process.env.EXPO_PUBLIC_SATELLITE_ORIGIN || pageOrigin,
  placeTilesOrigin: process.env.EXPO_PUBLIC_PLACE_TILES_ORIGIN || pageOrigin,
} satisfies BuildInfo;
