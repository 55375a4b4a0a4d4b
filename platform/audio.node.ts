import type { Audio, PlayerStatus } from './audio.types';

/** The microphone as a test wants it. */
export const microphone = {
  isAllowed: true,
  isOpen: false,
  /** Why the next recording doesn't start. */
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
