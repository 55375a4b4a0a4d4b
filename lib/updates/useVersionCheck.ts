import { useStore } from 'zustand';
import { MAX_DEFERRAL_COUNT } from './deferral';
import { versionCheck } from './versionCheck';

const { store, refresh, deferUpdate } = versionCheck;

/** Whether the installed app is too old, and what can be done about it. The start of the app runs the checks. */
export const useVersionCheck = () => ({
  ...useStore(store),
  maxDeferralCount: MAX_DEFERRAL_COUNT,
  refresh,
  deferUpdate,
});
