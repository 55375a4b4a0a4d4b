import { useSyncExternalStore } from 'react';
import { MAX_DEFERRAL_COUNT } from './deferral';
import { versionCheck } from './versionCheck';

const { subscribe, current, refresh, deferUpdate } = versionCheck;

/** Whether the installed app is too old, and what can be done about it. The start of the app runs the checks. */
export const useVersionCheck = () => ({
  ...useSyncExternalStore(subscribe, current),
  maxDeferralCount: MAX_DEFERRAL_COUNT,
  refresh,
  deferUpdate,
});
