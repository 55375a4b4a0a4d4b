/** One position as the phone reports it. Parts that a phone can't tell are null or missing. */
export interface LocationFix {
  /** Milliseconds since the epoch. */
  timestamp: number;
  coords: {
    latitude: number;
    longitude: number;
    /** Metres above the sea. */
    altitude?: number | null;
    /** Metres, horizontal. */
    accuracy?: number | null;
    /** Metres, vertical. */
    altitudeAccuracy?: number | null;
  };
}

export interface LocationPermission {
  granted: boolean;
  /** False once the phone no longer shows its question. */
  canAskAgain: boolean;
  /** Android only: "coarse" when the user allowed an approximate position. */
  accuracy?: 'fine' | 'coarse' | 'none';
}

export interface BackgroundLocationOptions {
  distanceIntervalM: number;
  timeIntervalMs: number;
  /** What Android shows for as long as the updates run. */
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

/** Position updates that go on with the screen off, known to the phone by a task's name. */
export interface BackgroundUpdates {
  hasStarted(task: string): Promise<boolean>;
  /** Updates that run already start anew, without a gap. Android allows it only with the app open. */
  start(task: string, options: BackgroundLocationOptions): Promise<void>;
  stop(task: string): Promise<void>;
}

export interface LocationService {
  permission(): Promise<LocationPermission>;
  requestPermission(): Promise<LocationPermission>;
  backgroundPermission(): Promise<LocationPermission>;
  requestBackgroundPermission(): Promise<LocationPermission>;
  servicesEnabled(): Promise<boolean>;
  /** Android's own question to switch its network positions on; rejects when the user declines. */
  enableNetworkProvider(): Promise<void>;
  /** One position, as exact as the phone can. */
  currentPosition(): Promise<LocationFix>;
  /** A position about every second while the app runs, as exact as the phone can; gives the operation that ends it. */
  watch(listener: (fix: LocationFix) => void): Promise<() => void>;
  /** Whether this build can run a task in the background. */
  readonly isBackgroundAvailable: boolean;
  /**
   * Must run as the app's code loads: the phone may start the app for a batch alone, without any screen. It keeps the
   * app running until the batch is handled.
   */
  defineTask(task: string, handle: (batch: LocationBatch) => Promise<void>): void;
  readonly updates: BackgroundUpdates;
}
