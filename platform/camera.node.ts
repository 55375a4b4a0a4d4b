import type { Camera } from './camera.types';
import type { PickedPhoto } from './photos.types';

/** Lets a test control the camera. */
export const fakeCamera = {
  isAllowed: true,
  /** What the next call returns. Null if the user cancels, an error if the camera doesn't open. */
  shot: null as PickedPhoto | Error | null,
  interrupted: null as PickedPhoto | null,
};

export const camera = {
  requestPermission: async () => fakeCamera.isAllowed,
  async take() {
    if (fakeCamera.shot instanceof Error) throw fakeCamera.shot;
    return fakeCamera.shot;
  },
  recoverInterrupted: async () => fakeCamera.interrupted,
} satisfies Camera;
