import { createStore } from 'zustand/vanilla';
import { deleteTemporaryCacheFile } from '@/lib/storage/temporaryFiles';
import { showPermissionSettingsAlert } from '@/lib/ui/phoneSettings';
import { appState } from '@/platform/appState';
import { audio } from '@/platform/audio';
import { dialog } from '@/platform/dialog';
import type { PendingChatAttachment } from './attachments';

export const MAX_VOICE_NOTE_SECONDS = 300;

interface VoiceNoteState {
  phase: 'idle' | 'starting' | 'recording' | 'stopping';
  seconds: number;
}

/** Records one voice note at a time, and only while the user can see that the phone is recording. */
export function createVoiceRecorder(onRecorded: (note: PendingChatAttachment) => void) {
  const store = createStore<VoiceNoteState>(() => ({ phase: 'idle', seconds: 0 }));
  const { getState, setState } = store;
  let timer: ReturnType<typeof setInterval> | undefined;
  let isInFront = false;

  function count() {
    const seconds = getState().seconds + 1;
    setState({ seconds });
    if (seconds >= MAX_VOICE_NOTE_SECONDS) void stopVoiceRecording();
  }

  async function startVoiceRecording() {
    if (getState().phase !== 'idle') return;
    setState({ phase: 'starting', seconds: 0 });
    try {
      if (!(await audio.recorder.isAllowed())) {
        setState({ phase: 'idle' });
        const text = 'Allow microphone access in your device Settings to record voice notes.';
        return void showPermissionSettingsAlert('Microphone access needed', text);
      }
      await audio.recorder.start();
    } catch {
      setState({ phase: 'idle' });
      return void dialog.tell('Error', 'Could not start voice recording.');
    }
    setState({ phase: 'recording' });
    timer = setInterval(count, 1000);
    // The user may have left while the microphone was starting. It must not record unnoticed.
    if (!isInFront || appState.current() === 'background') void stopVoiceRecording();
  }

  async function stopVoiceRecording() {
    if (getState().phase !== 'recording') return;
    clearInterval(timer);
    const { seconds } = getState();
    setState({ phase: 'stopping' });
    try {
      const note = await audio.recorder.stop();
      if (note && seconds === 0) {
        // Under a second, there is nothing to hear, and players reject the file.
        void deleteTemporaryCacheFile(note.uri);
      } else if (note) {
        const { uri, mimeType, extension } = note;
        onRecorded({ uri, type: mimeType, name: `voice_${Date.now()}.${extension}` });
      }
    } catch {
      void dialog.tell('Error', 'Could not save voice recording.');
    }
    setState({ phase: 'idle', seconds: 0 });
  }

  return {
    store,
    startVoiceRecording,
    stopVoiceRecording,
    /**
     * Marks the chat as on screen until the returned function is called. That function also ends the
     * recording, which then waits to be sent.
     */
    markOnScreen() {
      isInFront = true;
      const unsubscribe = appState.subscribe((state) => {
        if (state === 'background') void stopVoiceRecording();
      });
      return () => {
        isInFront = false;
        unsubscribe();
        void stopVoiceRecording();
      };
    },
  };
}

export type VoiceRecorder = ReturnType<typeof createVoiceRecorder>;
