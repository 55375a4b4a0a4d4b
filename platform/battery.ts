import { BatteryState, getPowerStateAsync } from 'expo-battery';
import type { Battery } from './battery.types';

export const battery = {
  async powerState() {
    const { batteryLevel, batteryState, lowPowerMode } = await getPowerStateAsync();
    return {
      level: batteryLevel,
      isChargingOrFull: batteryState === BatteryState.CHARGING || batteryState === BatteryState.FULL,
      isSaving: lowPowerMode,
    };
  },
} satisfies Battery;
