import { ActivityAction, startActivityAsync } from 'expo-intent-launcher';
import * as Linking from 'expo-linking';
import type { SystemSettings } from './systemSettings.types';

export const systemSettings = {
  openApp: () => Linking.openSettings(),
  openBattery: async () =>
    void (await startActivityAsync(ActivityAction.IGNORE_BATTERY_OPTIMIZATION_SETTINGS)),
} satisfies SystemSettings;
