import * as Application from 'expo-application';
import Constants, { ExecutionEnvironment } from 'expo-constants';
import { Platform } from 'react-native';
import type { BuildInfo } from './build.types';

/** Whether an app store installs and updates this build. */
export const IS_PUBLIC_ANDROID_STORE_BUILD = process.env.EXPO_PUBLIC_DISTRIBUTION === 'store';

export const build = {
  serviceOrigin: process.env.EXPO_PUBLIC_SERVICE_ORIGIN || 'https://scarrowden.example',
  elevationOrigin: process.env.EXPO_PUBLIC_ELEVATION_ORIGIN || 'https://api.open-meteo.com',
  geocodingOrigin: process.env.EXPO_PUBLIC_GEOCODING_ORIGIN || 'https://api.mapbox.com',
  // Read from the installed package: code that came over the air may contain the settings of a newer one.
  version: Application.nativeApplicationVersion ?? '1.0.0',
  codeVersion: Constants.expoConfig?.version ?? null,
  nativeVersion: Application.nativeApplicationVersion,
  buildNumber:
    Application.nativeBuildVersion ??
    Constants.expoConfig?.ios?.buildNumber ??
    Constants.expoConfig?.android?.versionCode?.toString() ??
    null,
  applicationId: Constants.expoConfig?.android?.package ?? 'com.scarrowden.app',
  system: Platform.OS === 'ios' ? 'ios' : 'android',
  isDevelopmentHost: Constants.executionEnvironment === ExecutionEnvironment.StoreClient,
  streetsOrigin: process.env.EXPO_PUBLIC_STREETS_ORIGIN || 'https://tile.openstreetmap.org',
  satelliteOrigin: process.env.EXPO_PUBLIC_SATELLITE_ORIGIN || 'https://server.arcgisonline.com',
  placeTilesOrigin: process.env.EXPO_PUBLIC_PLACE_TILES_ORIGIN || 'https://tiles.scarrowden.example',
} satisfies BuildInfo;
