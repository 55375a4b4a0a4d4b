import type { Audio, PlayerStatus } from './audio.types';

/** Lets a test control the microphone. */
export const microphone = {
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
    isAllowed: async () => microphone.isAllowed,
    async start() {
      if (microphone.fault) throw microphone.fault;
      microphone.isOpen = true;
    },
    async stop() {
      const wasOpen = microphone.isOpen;
      microphone.isOpen = false;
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
