/** A GPS fix as the phone reports it. Values that the phone doesn't know are null or missing. */
export interface LocationFix {
  /** Milliseconds since the epoch. */
  timestamp: number;
  coords: {
    latitude: number;
    longitude: number;
    /** In metres above sea level. */
    altitude?: number | null;
    /** Horizontal, in metres. */
    accuracy?: number | null;
    /** Vertical, in metres. */
    altitudeAccuracy?: number | null;
  };
}

export interface LocationPermission {
  granted: boolean;
  /** False if the phone no longer shows its permission dialog. */
  canAskAgain: boolean;
  /** Android only: "coarse" when the user allowed an approximate position. */
  accuracy?: 'fine' | 'coarse' | 'none';
}

export interface BackgroundLocationOptions {
  distanceIntervalM: number;
  timeIntervalMs: number;
  /** The notification that Android shows while the updates run. */
  notice: { title: string; body: string; color: string };
  /** Whether the updates end when the app is swiped away. */
  endWithApp: boolean;
  pauseAutomatically: boolean;
  showIndicator: boolean;
}

export interface LocationBatch {
  fixes?: LocationFix[];
  error?: { message: string } | null;
}

/** Location updates that continue while the screen is off, except in browsers. They are identified by the name of a task. */
export interface BackgroundUpdates {
  /** Whether the phone may deliver positions minutes late, because it saves power while its screen is off. */
  readonly mayBeLate: boolean;
  /** Whether they pause while the screen is off or another app is in front, as in browsers. */
  readonly needOpenApp: boolean;
  hasStarted(task: string): Promise<boolean>;
  /** Restarts running updates without a gap. Android allows this only while the app is open. */
  start(task: string, options: BackgroundLocationOptions): Promise<void>;
  stop(task: string): Promise<void>;
}

export interface LocationService {
  permission(): Promise<LocationPermission>;
  requestPermission(): Promise<LocationPermission>;
  backgroundPermission(): Promise<LocationPermission>;
  requestBackgroundPermission(): Promise<LocationPermission>;
  servicesEnabled(): Promise<boolean>;
  /** Shows Android's dialog for switching on its location services. Rejects if the user declines. */
  enableNetworkProvider(): Promise<void>;
  /** Gets a single position, as accurate as possible. */
  currentPosition(): Promise<LocationFix>;
  /** Reports an accurate position about once a second while the app runs. Resolves to a stop function. */
  watch(listener: (fix: LocationFix) => void): Promise<() => void>;
  /** Whether this build can run a task in the background. */
  readonly isBackgroundAvailable: boolean;
  /**
   * Call this while the app's code loads, because the phone may start the app just to deliver a batch,
   * without opening a screen. The phone keeps the app running until `handle` resolves.
   */
  defineTask(task: string, handle: (batch: LocationBatch) => Promise<void>): void;
  readonly updates: BackgroundUpdates;
}
