import type { Battery, PowerState } from './battery.types';

/** Lets a test set the battery's state. */
export const fakeBattery: PowerState = { level: 0.8, isChargingOrFull: false, isSaving: false };

export const battery = { powerState: async () => ({ ...fakeBattery }) } satisfies Battery;
