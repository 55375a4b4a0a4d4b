import type { Camera } from './camera.types';
import type { PickedPhoto } from './photos.types';

/** Lets a test control the camera. */
export const lens = {
  isAllowed: true,
  /** What the next call returns. Null if the user cancels, an error if the camera doesn't open. */
  shot: null as PickedPhoto | Error | null,
  interrupted: null as PickedPhoto | null,
};

export const camera = {
  requestPermission: async () => lens.isAllowed,
  async take() {
    if (lens.shot instanceof Error) throw lens.shot;
    return lens.shot;
  },
  interrupted: async () => lens.interrupted,
} satisfies Camera;
