import Constants, { ExecutionEnvironment } from 'expo-constants';
import { Platform } from 'react-native';
import type { BuildInfo } from './build.types';

export const build = {
  serviceOrigin: process.env.EXPO_PUBLIC_SERVICE_ORIGIN || 'https://scarrowden.example',
  version: Constants.expoConfig?.version ?? '1.0.0',
  versionCode: Constants.expoConfig?.android?.versionCode ?? 1,
  applicationId: Constants.expoConfig?.android?.package ?? 'com.scarrowden.app',
  isStoreBuild: process.env.EXPO_PUBLIC_DISTRIBUTION === 'store',
  system: Platform.OS === 'ios' ? 'ios' : 'android',
  isDevelopmentHost: Constants.executionEnvironment === ExecutionEnvironment.StoreClient,
} satisfies BuildInfo;
