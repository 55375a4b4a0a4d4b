import { createStore } from 'zustand/vanilla';
import { audio } from '@/platform/audio';
import type { PlayerStatus } from '@/platform/audio.types';

const LOAD_LIMIT_MS = 12_000;
/** This close to the end, the next tap plays the note from the beginning. */
const END_S = 0.1;

interface PlaybackState {
  /** "late" means that loading takes unusually long. It goes on, and the note plays once it is loaded. */
  phase: 'idle' | 'loading' | 'late' | 'ready';
  isPlaying: boolean;
  durationS: number;
}

/** Plays one voice note. The audio is loaded only when it is first needed. */
export function createPlayback(uri: string, onFault: () => void) {
  const store = createStore<PlaybackState>(() => ({ phase: 'idle', isPlaying: false, durationS: 0 }));
  const { getState, setState } = store;
  let player: ReturnType<typeof audio.createPlayer> | null = null;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isWished = false;

  function hear({ isLoaded, isBuffering, isPlaying, durationS }: PlayerStatus) {
    const isReady = isLoaded && durationS > 0 && (getState().phase === 'ready' || !isBuffering);
    if (!isReady) return;
    clearTimeout(timer);
    setState({ phase: 'ready', isPlaying, durationS });
    if (isWished) void play();
  }

  async function play() {
    isWished = false;
    try {
      const { positionS, durationS } = player!.status();
      if (positionS >= durationS - END_S) await player!.seek(0);
      await player!.play();
    } catch {
      onFault();
    }
  }

  function load() {
    clearTimeout(timer);
    timer = setTimeout(() => setState({ phase: 'late' }), LOAD_LIMIT_MS);
    setState({ phase: 'loading' });
    if (player) return player.load(uri);
    player = audio.createPlayer(uri);
    player.subscribe(hear);
  }

  return {
    store,
    load,
    togglePlayback() {
      const { phase, isPlaying } = getState();
      if (phase !== 'ready') {
        isWished = true;
        load();
      } else if (isPlaying) player!.pause();
      else void play();
    },
    /** Called when the voice note is no longer on screen. */
    release() {
      clearTimeout(timer);
      player?.release();
      player = null;
      isWished = false;
      setState({ phase: 'idle', isPlaying: false });
    },
  };
}
