import { useStore } from 'zustand';
import { recordingActivityType } from '@/lib/recording/activityTable';
import { roundHalfUp } from '@/lib/ui/format';
import { recordingFlow } from '@/tasks/recordingFlow';

/** The recorder's state, with the derived values that all views need. */
export function useRecorder() {
  const state = useStore(recordingFlow.state);
  const selectedType = recordingActivityType(state.activityTypeKey);
  const stepCount = roundHalfUp((state.distanceM / 1000) * selectedType.stepsPerKm);
  return { ...state, selectedType, stepCount };
}
