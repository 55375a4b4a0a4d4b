export interface PowerState {
  /** 0 to 1. A phone that can't tell reports a value outside this range. */
  level: number;
  isChargingOrFull: boolean;
  /** Whether the phone is in power saving mode, in which it stops apps in the background. */
  isSaving: boolean;
}

export interface Battery {
  powerState(): Promise<PowerState>;
}
