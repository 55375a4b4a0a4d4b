import type { RecoveryStatus } from '@/lib/recording/types';

/** What a change of account needs of the recording. */
export interface AccountRecording {
  store: {
    readonly isRecording: boolean;
    readonly stoppedElapsedSecs: number | null;
    readonly points: readonly unknown[];
    readonly ownerUserId: string | null;
  };
  /** Settles once the app's start has brought back an unfinished recording, or has found none. */
  recovered(): Promise<unknown>;
  resetAccountScopedStore(): void;
  flushRecordingCheckpoint(): Promise<void>;
  /** Brings an account's own unfinished recording back into the store. */
  hydrateRecordingCheckpoint(ownerUserId: string, includeLegacyFiles: boolean): Promise<RecoveryStatus>;
  areLocationUpdatesRunning(): Promise<boolean>;
  stopLocationUpdates(): Promise<void>;
}

/** What a change of account needs of the downloads for use without a connection. */
export interface AccountOfflineDownloads {
  /** Pauses the download of hill pages that is running, whatever its area. */
  pauseOfflineHills(): Promise<unknown>;
  resetForAccountChange(): Promise<unknown>;
  /** Whether the account keeps areas of the map, which nobody else can open. */
  hasAreas(): boolean;
}

interface AccountServices {
  recording: () => Promise<AccountRecording>;
  offlineDownloads: () => Promise<AccountOfflineDownloads>;
}

let services: AccountServices | null = null;

/** The root layout hands these in once. They are loaded when an account changes, not when the app starts. */
export function connectAccountServices(connected: AccountServices) {
  services = connected;
}

export const loadRecording = async () => (await services?.recording()) ?? null;
export const loadOfflineDownloads = async () => (await services?.offlineDownloads()) ?? null;
