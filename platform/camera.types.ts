import type { MediaKind, PickedPhoto } from './photos.types';

export interface CameraShot {
  /** Pictures alone unless named. */
  kinds?: readonly MediaKind[];
  /** Share of the picture's quality that is kept, 0.85 unless named. */
  quality?: number;
  /** Longest video. */
  mostSeconds?: number;
}

export interface Camera {
  /** Asks the user, unless the phone no longer lets the app ask. */
  requestPermission(): Promise<boolean>;
  /** What the user has taken; null when they cancel. Rejects when the phone can't open its camera. */
  take(shot: CameraShot): Promise<PickedPhoto | null>;
  /**
   * What was being taken or picked when Android closed the app for want of memory; null when there was nothing. To be
   * asked once, as the screen that had opened the camera or the library is there again.
   */
  interrupted(): Promise<PickedPhoto | null>;
}
