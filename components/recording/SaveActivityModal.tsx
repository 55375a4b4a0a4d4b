import { BottomSheet } from '@/components/ui/BottomSheet';
import { SaveForm } from './SaveForm';
import type { SummaryPhaseProps } from './viewTypes';

export function SaveActivityModal(props: SummaryPhaseProps) {
  const { saveModalVisible, setSaveModalVisible, saving } = props;
  return (
    <BottomSheet
      staysOpenOnOutsideTap
      spoken="Save activity"
      visible={saveModalVisible}
      isBusy={saving}
      onClose={() => setSaveModalVisible(false)}
    >
      <SaveForm {...props} />
    </BottomSheet>
  );
}
