import type { SystemSettings } from './systemSettings.types';

/** The pages that were opened, newest last. */
export const opened: string[] = [];

export const systemSettings = {
  openApp: async () => void opened.push('app'),
  openBattery: async () => void opened.push('battery'),
} satisfies SystemSettings;
