import { useNavigation } from 'expo-router';
import { useState } from 'react';
import { useStore } from 'zustand';
import { Spinner } from '@/components/ui/Spinner';
import { FontScaleLimit } from '@/components/ui/Text';
import { useSavedAreas } from '@/lib/offline/savedAreas';
import { averagePace } from '@/lib/recording/figureTexts';
import { formatRouteInstruction } from '@/lib/recording/guidance';
import { location } from '@/platform/location';
import { preStartChecks } from '@/tasks/preStartChecks';
import { recorderMap } from '@/tasks/recorderMap';
import { recordingFlow } from '@/tasks/recordingFlow';
import { PickPhase } from './PickPhase';
import { RecordingPhase } from './RecordingPhase';
import { SummaryPhase } from './SummaryPhase';
import { useDebugLog } from './useDebugLog';
import { useRecorder } from './useRecorder';
import { useRecorderFocus } from './useRecorderFocus';
import type { RecordingTab } from './viewTypes';

/** The recorder. It may be open twice, as a tab and as a page of its own. Both show the same recording. */
export function RecordScreen() {
  // Larger text wouldn't leave room for all figures on one screen.
  return (
    <FontScaleLimit value={1.5}>
      <RecorderExperience />
    </FontScaleLimit>
  );
}

function RecorderExperience() {
  const { isFocused } = useRecorderFocus();
  const { phase, isReady } = useStore(recordingFlow.state);
  if (phase === 'recording') return <Recording />;
  if (phase === 'summary') return <Summary />;
  if (isReady) return <Pick isFocused={isFocused} />;
  return <Spinner fills label="Checking live recording access" />;
}

function Pick({ isFocused }: { isFocused: boolean }) {
  const { selectedType, activityTypeKey } = useRecorder();
  const checks = useStore(preStartChecks.state);
  return (
    <PickPhase
      {...preStartChecks}
      {...checks}
      // A sheet covers all screens, so only the screen in front may open it.
      backgroundModalVisible={isFocused && checks.backgroundModalVisible}
      batteryWarning={isFocused ? checks.batteryWarning : null}
      backgroundTaskAvailable={location.isBackgroundAvailable}
      selectedType={selectedType}
      activityTypeKey={activityTypeKey}
      setActivityTypeKey={recordingFlow.setActivityTypeKey}
      startRecording={recordingFlow.startRecording}
    />
  );
}

function Recording() {
  const recorder = useRecorder();
  const { elapsedSec, distanceM } = recorder;
  const [activeTab, setActiveTab] = useState<RecordingTab>('stats');
  const [mapMounted, setMapMounted] = useState(false);
  const offlinePacks = useSavedAreas();

  function showTab(tab: RecordingTab) {
    if (tab === 'map') setMapMounted(true);
    setActiveTab(tab);
  }

  return (
    <RecordingPhase
      {...recordingFlow}
      {...recorder}
      {...useStore(recorderMap)}
      {...useDebugLog(recorder.debugEvents)}
      offlinePacks={offlinePacks}
      activeTab={activeTab}
      setActiveTab={showTab}
      mapMounted={mapMounted}
      routeInstruction={formatRouteInstruction(recorder.routeProgress, recorder.headingBearing)}
      paceSecPerKm={averagePace(elapsedSec, distanceM)}
      speedKmh={elapsedSec > 0 ? distanceM / 1000 / (elapsedSec / 3600) : 0}
    />
  );
}

function Summary() {
  const recorder = useRecorder();
  const screen = useNavigation();
  const [saveModalVisible, setSaveModalVisible] = useState(false);
  return (
    <SummaryPhase
      {...recordingFlow}
      {...recorder}
      saveActivity={(form) => recordingFlow.saveActivity(form, screen.isFocused)}
      saveModalVisible={saveModalVisible}
      setSaveModalVisible={setSaveModalVisible}
    />
  );
}
