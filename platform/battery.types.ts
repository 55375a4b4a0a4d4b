export interface PowerState {
  /** 0 to 1; phones that can't tell give something else. */
  level: number;
  isChargingOrFull: boolean;
  /** The phone saves power, and stops apps in the background to do so. */
  isSaving: boolean;
}

export interface Battery {
  powerState(): Promise<PowerState>;
}
