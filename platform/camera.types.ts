import type { MediaKind, PickedPhoto } from './photos.types';

export interface CameraShot {
  /** Photos only, by default. */
  kinds?: readonly MediaKind[];
  /** Compression quality from 0 to 1. The default is 0.85. */
  quality?: number;
  /** Maximum length of a video. */
  maxSeconds?: number;
}

export interface Camera {
  /** Asks the user, unless the phone no longer lets the app ask. */
  requestPermission(): Promise<boolean>;
  /** Resolves to what the user has taken, or to null if they cancel. Rejects if the camera can't open. */
  take(shot: CameraShot): Promise<PickedPhoto | null>;
  /**
   * Android may close the app to free memory while the camera or the photo picker is open. This returns what
   * the user took or picked then, or null. Call it once, when the screen that opened it is back.
   */
  recoverInterrupted(): Promise<PickedPhoto | null>;
}
