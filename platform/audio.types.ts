export interface VoiceNote {
  /** In the app's cache folder, for whoever records it to remove. */
  uri: string;
  mimeType: string;
  /** Of a file name, without the dot. */
  extension: string;
}

export interface PlayerStatus {
  /** False for ever when the address leads to nothing that can be played. */
  isLoaded: boolean;
  isBuffering: boolean;
  isPlaying: boolean;
  positionS: number;
  /** 0 while it isn't known. */
  durationS: number;
}

export interface Player {
  status(): PlayerStatus;
  /** Tells the status at each change, and every 250 ms while it plays. */
  subscribe(listener: (status: PlayerStatus) => void): () => void;
  /** Another sound in place of the present one, or the same once more. */
  load(uri: string): void;
  /** Both may reject. */
  play(): Promise<void>;
  seek(positionS: number): Promise<void>;
  pause(): void;
  release(): void;
}

export interface Audio {
  recorder: {
    /** Asks when the user hasn't decided yet. */
    isAllowed(): Promise<boolean>;
    /** Rejects, with the microphone closed again, when it can't record. One recording at a time. */
    start(): Promise<void>;
    /** Closes the microphone. Null when nothing was being recorded. */
    stop(): Promise<VoiceNote | null>;
  };
  /** Loads at once when it gets an address. Plays also while the phone is silenced. */
  createPlayer(uri?: string): Player;
}
