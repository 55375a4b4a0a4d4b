import type { SystemSettings } from './systemSettings.types';

/** The pages that were opened, newest last. */
export const openedSettings: string[] = [];

export const systemSettings = {
  openApp: async () => void openedSettings.push('app'),
  openBattery: async () => void openedSettings.push('battery'),
} satisfies SystemSettings;
