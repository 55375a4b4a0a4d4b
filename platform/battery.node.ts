import type { Battery, PowerState } from './battery.types';

/** The battery as a test wants it. */
export const power: PowerState = { level: 0.8, isChargingOrFull: false, isSaving: false };

export const battery = { powerState: async () => ({ ...power }) } satisfies Battery;
