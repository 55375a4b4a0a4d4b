import { useState } from 'react';
import { debugLogText, recorderDebugExport } from '@/lib/recording/debugLog';
import { clipboard } from '@/platform/clipboard';
import { locationStore } from '@/tasks/locationStore';
import { preStartChecks } from '@/tasks/preStartChecks';
import { recordingFlow } from '@/tasks/recordingFlow';

const MESSAGE_MS = 1800;

type DebugEvents = Parameters<typeof debugLogText>[0];

/** The state of the panel that shows the recording's log. */
export function useDebugLog(events: DebugEvents) {
  const [debugExpanded, setDebugExpanded] = useState(false);
  const [debugCopyMessage, setMessage] = useState('');

  async function copyDebugLog() {
    const shown = { ...recordingFlow.state.getState(), ...preStartChecks.state.getState() };
    try {
      await clipboard.write(recorderDebugExport(locationStore, shown));
      setMessage('Recording debug log copied.');
    } catch {
      setMessage('Could not copy recording debug log.');
    }
    setTimeout(() => setMessage(''), MESSAGE_MS);
  }

  return {
    debugExpanded,
    setDebugExpanded,
    debugCopyMessage,
    debugLogText: debugExpanded ? debugLogText(events) : '',
    copyDebugLog,
  };
}
