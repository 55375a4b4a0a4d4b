import { useStore } from 'zustand';
import { MAX_DEFERRAL_COUNT } from './deferral';
import { versionCheck } from './versionCheck';

const { store, refresh, deferUpdate } = versionCheck;

/** Whether the installed version is too old, and the actions to update it. `startUp.ts` runs the checks. */
export const useVersionCheck = () => ({
  ...useStore(store),
  maxDeferralCount: MAX_DEFERRAL_COUNT,
  refresh,
  deferUpdate,
});
