import { useIsFocused, useLocalSearchParams } from 'expo-router';
import { useEffect } from 'react';
import { useStore } from 'zustand';
import { normalizeActivityType } from '@/lib/activityTypes';
import { appState } from '@/platform/appState';
import { useBackKey } from '@/platform/backKey';
import { navigation } from '@/platform/navigation';
import { preStartChecks } from '@/tasks/preStartChecks';
import { loadRecorderMap } from '@/tasks/recorderMap';
import { recordingFlow } from '@/tasks/recordingFlow';

/** If a URL parameter appears twice, the last one counts. */
const normalizeParam = (param: string | string[] | undefined) =>
  Array.isArray(param) ? param.at(-1) : param;

/** Tells the recorder when one of its screens comes to the front, and what the URL asks for. */
export function useRecorderFocus(): { isFocused: boolean } {
  const params = useLocalSearchParams<{ activityType?: string | string[]; autoStart?: string | string[] }>();
  const activityType = normalizeParam(params.activityType);
  const autoStart = normalizeParam(params.autoStart) === '1';
  const isFocused = useIsFocused();
  const phase = useStore(recordingFlow.state, (state) => state.phase);

  useEffect(() => {
    const isPicking = recordingFlow.state.getState().phase === 'pick';
    if (activityType && isPicking) recordingFlow.setActivityTypeKey(normalizeActivityType(activityType));
  }, [activityType]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: `onScreenFocus` does something else in each phase.
  useEffect(() => {
    if (isFocused) void recordingFlow.onScreenFocus({ autoStart });
  }, [isFocused, autoStart, phase]);

  useEffect(() => {
    void loadRecorderMap();
    return appState.subscribe((state) => {
      if (state === 'active') void preStartChecks.readPermissions();
    });
  }, []);

  useBackKey(() => {
    if (phase !== 'summary') return false;
    // The stopped walk stays, so the user can save it later.
    navigation.replace('/(tabs)');
    return true;
  });

  return { isFocused };
}
