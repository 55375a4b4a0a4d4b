import type { SystemSettings } from './systemSettings.types';

const unavailable = async () => {
  throw new Error('A page has no way into the settings.');
};

export const systemSettings = { openApp: unavailable, openBattery: unavailable } satisfies SystemSettings;
