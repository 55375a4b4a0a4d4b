import type { Audio, PlayerStatus } from './audio.types';

/** Lets a test control the microphone. */
export const fakeMicrophone = {
  isAllowed: true,
  isOpen: false,
  /** If set, the next recording fails to start with this error. */
  fault: null as Error | null,
};

const SILENT: PlayerStatus = {
  isLoaded: false,
  isBuffering: false,
  isPlaying: false,
  positionS: 0,
  durationS: 0,
};

export const audio = {
  recorder: {
    isAllowed: async () => fakeMicrophone.isAllowed,
    async start() {
      if (fakeMicrophone.fault) throw fakeMicrophone.fault;
      fakeMicrophone.isOpen = true;
    },
    async stop() {
      const wasOpen = fakeMicrophone.isOpen;
      fakeMicrophone.isOpen = false;
      return wasOpen ? { uri: 'file:///cache/voice.m4a', mimeType: 'audio/m4a', extension: 'm4a' } : null;
    },
  },
  createPlayer: () => ({
    status: () => SILENT,
    subscribe: () => () => {},
    load() {},
    async play() {},
    async seek() {},
    pause() {},
    release() {},
  }),
} satisfies Audio;
