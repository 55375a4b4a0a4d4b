import { BottomSheet } from '@/components/ui/BottomSheet';
import { SaveForm } from './SaveForm';
import type { SaveActivityModalProps } from './viewTypes';

export function SaveActivityModal(props: SaveActivityModalProps) {
  const { visible, saving, onClose } = props;
  return (
    <BottomSheet visible={visible} onClose={() => !saving && onClose()}>
      <SaveForm {...props} />
    </BottomSheet>
  );
}
