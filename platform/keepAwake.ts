import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';
import type { KeepAwake } from './keepAwake.types';

const TAG = 'recording';

export const keepAwake = {
  async on() {
    // The library ignores a tag that is already active. But Android may have created a new window for the app
    // since then, and that one can still go dark.
    await deactivateKeepAwake(TAG).catch(() => {});
    await activateKeepAwakeAsync(TAG);
  },
  off: () => deactivateKeepAwake(TAG),
} satisfies KeepAwake;
