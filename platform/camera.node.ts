import type { Camera } from './camera.types';
import type { PickedPhoto } from './photos.types';

/** The phone's camera as a test wants it. */
export const lens = {
  isAllowed: true,
  /** What is taken next; an error when the camera doesn't open. */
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
