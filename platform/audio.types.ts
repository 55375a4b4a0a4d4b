export interface VoiceNote {
  /** In the app's cache folder. The caller must remove it. */
  uri: string;
  mimeType: string;
  /** Without the dot. */
  extension: string;
}

export interface PlayerStatus {
  /** Stays false if the address leads to nothing that can be played. */
  isLoaded: boolean;
  isBuffering: boolean;
  isPlaying: boolean;
  positionS: number;
  /** 0 until it is known. */
  durationS: number;
}

export interface Player {
  status(): PlayerStatus;
  /** Calls the listener at every change, and every 250 ms during playback. */
  subscribe(listener: (status: PlayerStatus) => void): () => void;
  /** Replaces the current sound, or loads it again. */
  load(uri: string): void;
  /** `play` and `seek` may reject. */
  play(): Promise<void>;
  seek(positionS: number): Promise<void>;
  pause(): void;
  release(): void;
}

export interface Audio {
  recorder: {
    /** Asks the user for permission if they haven't decided yet. */
    isAllowed(): Promise<boolean>;
    /** Only one recording can run at a time. If it fails to start, this closes the microphone and rejects. */
    start(): Promise<void>;
    /** Closes the microphone. Resolves to null if nothing was being recorded. */
    stop(): Promise<VoiceNote | null>;
  };
  /** Loads the address at once, if there is one. Plays even when the phone is muted. */
  createPlayer(uri?: string): Player;
}
