import {
  AudioModule,
  createAudioPlayer,
  RecordingPresets,
  requestRecordingPermissionsAsync,
  setAudioModeAsync,
} from 'expo-audio';
import { Platform } from 'react-native';
import type { Audio, PlayerStatus } from './audio.types';

const STATUS_EVERY_MS = 250;

const { ios, android, web: _, ...common } = RecordingPresets.HIGH_QUALITY!;

const createRecorder = () =>
  new AudioModule.AudioRecorder({ ...common, ...(Platform.OS === 'ios' ? ios : android) });

let recorder: ReturnType<typeof createRecorder> | null = null;

const allowRecording = (allowsRecording: boolean) =>
  setAudioModeAsync({ allowsRecording, playsInSilentMode: true });

async function stop() {
  const running = recorder;
  recorder = null;
  try {
    await running?.stop();
    return running?.uri ? { uri: running.uri, mimeType: 'audio/m4a', extension: 'm4a' } : null;
  } finally {
    await allowRecording(false).catch(() => {});
    running?.release();
  }
}

export const audio = {
  recorder: {
    isAllowed: async () => (await requestRecordingPermissionsAsync()).granted,
    async start() {
      try {
        await allowRecording(true);
        recorder = createRecorder();
        await recorder.prepareToRecordAsync();
        recorder.record();
      } catch (error) {
        await stop().catch(() => {});
        throw error;
      }
    },
    stop,
  },
  createPlayer(uri) {
    const player = createAudioPlayer(uri ?? null, { updateInterval: STATUS_EVERY_MS });
    const status = (): PlayerStatus => ({
      isLoaded: player.isLoaded,
      isBuffering: player.isBuffering,
      isPlaying: player.playing,
      positionS: player.currentTime,
      durationS: player.duration,
    });
    return {
      status,
      subscribe(listener) {
        const subscription = player.addListener('playbackStatusUpdate', () => listener(status()));
        return () => subscription.remove();
      },
      load: (next) => player.replace(next),
      play: async () => player.play(),
      seek: (positionS) => player.seekTo(positionS),
      pause: () => player.pause(),
      release() {
        // A removed player plays on until the garbage collector finds it, and the user can't stop it any more.
        player.pause();
        player.remove();
      },
    };
  },
} satisfies Audio;
