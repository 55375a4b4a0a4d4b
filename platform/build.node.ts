import type { BuildInfo } from './build.types';

export const IS_PUBLIC_ANDROID_STORE_BUILD = false;

export const build = {
  serviceOrigin: 'https://scarrowden.example',
  elevationOrigin: 'https://heights.example',
  geocodingOrigin: 'https://places.example',
  version: '1.0.0',
  codeVersion: '1.0.0',
  nativeVersion: '1.0.0',
  buildNumber: '1',
  applicationId: 'com.scarrowden.app',
  system: 'android',
  isDevelopmentHost: false,
  streetsOrigin: 'https://streets.example',
  satelliteOrigin: 'https://satellite.example',
  placeTilesOrigin: 'https://tiles.example',
} satisfies BuildInfo;
