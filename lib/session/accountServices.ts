import type { RecoveryStatus } from '@/lib/recording/types';

/** The parts of the recorder that a change of account needs. */
export interface AccountRecording {
  store: {
    readonly isRecording: boolean;
    readonly stoppedElapsedSecs: number | null;
    readonly points: readonly unknown[];
    readonly ownerUserId: string | null;
  };
  /** Settles when the app, after its start, has restored an unfinished recording or found none. */
  recovered(): Promise<unknown>;
  resetAccountScopedStore(): void;
  flushRecordingCheckpoint(): Promise<void>;
  /** Restores the account's own unfinished recording into the store. */
  hydrateRecordingCheckpoint(ownerUserId: string, includeLegacyFiles: boolean): Promise<RecoveryStatus>;
  areLocationUpdatesRunning(): Promise<boolean>;
  stopLocationUpdates(): Promise<void>;
}

/** The parts of the offline downloads that a change of account needs. */
export interface AccountOfflineDownloads {
  /** Pauses the running download of hill pages, if there is one. */
  pauseOfflineHills(): Promise<unknown>;
  resetForAccountChange(): Promise<unknown>;
  /** Whether the account has saved map areas, which no other account can open. */
  hasAreas(): boolean;
}

interface AccountServices {
  recording: () => Promise<AccountRecording>;
  offlineDownloads: () => Promise<AccountOfflineDownloads>;
}

let services: AccountServices | null = null;

/** Called once, when the app starts. The services themselves are only loaded when they are needed. */
export function connectAccountServices(connected: AccountServices) {
  services = connected;
}

export const loadRecording = async () => (await services?.recording()) ?? null;
export const loadOfflineDownloads = async () => (await services?.offlineDownloads()) ?? null;
