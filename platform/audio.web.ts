import type { Audio, PlayerStatus } from './audio.types';

const STATUS_EVERY_MS = 250;

/** The best first. Firefox can't tell how long its own WebM recordings are, and they would never finish loading. */
const FORMATS = [
  { mimeType: 'audio/mp4', extension: 'm4a' },
  { mimeType: 'audio/ogg', extension: 'ogg' },
  { mimeType: 'audio/webm', extension: 'webm' },
];

let recorder: MediaRecorder | null = null;

const openMicrophone = () => navigator.mediaDevices.getUserMedia({ audio: true });

function closeMicrophone(stream: MediaStream) {
  for (const track of stream.getTracks()) track.stop();
}

/**
 * Browsers don't know the duration of their own recordings until the player has jumped to the end. So this
 * jumps to the end, and then back.
 */
function findDuration(element: HTMLAudioElement) {
  if (element.duration !== Number.POSITIVE_INFINITY) return;
  element.addEventListener(
    'durationchange',
    () => {
      element.currentTime = 0;
    },
    { once: true },
  );
  element.currentTime = Number.MAX_SAFE_INTEGER;
}

export const audio = {
  recorder: {
    async isAllowed() {
      try {
        closeMicrophone(await openMicrophone());
        return true;
      } catch (error) {
        // Other errors, such as a missing microphone, are reported by `start`.
        return (error as Error).name !== 'NotAllowedError';
      }
    },
    async start() {
      const format = FORMATS.find(({ mimeType }) => MediaRecorder.isTypeSupported(mimeType));
      const stream = await openMicrophone();
      try {
        recorder = new MediaRecorder(stream, { mimeType: format?.mimeType });
        recorder.start();
      } catch (error) {
        recorder = null;
        closeMicrophone(stream);
        throw error;
      }
    },
    async stop() {
      const running = recorder;
      recorder = null;
      if (!running) return null;
      const data = await new Promise<Blob>((resolve) => {
        running.addEventListener('dataavailable', (event) => resolve(event.data), { once: true });
        running.stop();
      });
      closeMicrophone(running.stream);
      const format = FORMATS.find(({ mimeType }) => running.mimeType.startsWith(mimeType)) ?? FORMATS[2]!;
      return { uri: URL.createObjectURL(data), ...format };
    },
  },
  createPlayer(uri) {
    const element = new window.Audio();
    const listeners = new Set<(status: PlayerStatus) => void>();
    const status = (): PlayerStatus => ({
      isLoaded: element.readyState >= HTMLMediaElement.HAVE_METADATA && Number.isFinite(element.duration),
      isBuffering: !element.paused && element.readyState < HTMLMediaElement.HAVE_FUTURE_DATA,
      isPlaying: !element.paused && !element.ended,
      positionS: element.currentTime,
      durationS: Number.isFinite(element.duration) ? element.duration : 0,
    });
    const tell = () => {
      for (const listener of listeners) listener(status());
    };
    for (const change of ['durationchange', 'play', 'pause', 'ended', 'waiting', 'canplay', 'seeked']) {
      element.addEventListener(change, tell);
    }
    element.addEventListener('loadedmetadata', () => findDuration(element));
    const timer = setInterval(() => {
      if (!element.paused) tell();
    }, STATUS_EVERY_MS);
    const load = (address: string) => {
      element.src = address;
      element.load();
    };
    if (uri) load(uri);
    return {
      status,
      subscribe(listener) {
        listeners.add(listener);
        return () => void listeners.delete(listener);
      },
      load,
      play: () => element.play(),
      async seek(positionS) {
        element.currentTime = positionS;
      },
      pause: () => element.pause(),
      release() {
        clearInterval(timer);
        listeners.clear();
        element.pause();
        element.removeAttribute('src');
        element.load();
      },
    };
  },
} satisfies Audio;
