import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';
import type { KeepAwake } from './keepAwake.types';

const TAG = 'recording';

export const keepAwake = {
  async on() {
    // The library does nothing for a tag that it has, though Android may have given the app a new window since.
    await deactivateKeepAwake(TAG).catch(() => {});
    await activateKeepAwakeAsync(TAG);
  },
  off: () => deactivateKeepAwake(TAG),
} satisfies KeepAwake;
