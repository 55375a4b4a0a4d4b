import { FocusedScreenMount } from '@/components/ui/FocusedScreenMount';
import { FontScaleLimit } from '@/components/ui/Text';
import { SettingsContent } from './SettingsContent';

export function SettingsScreen() {
  return (
    <FocusedScreenMount>
      <FontScaleLimit value={1.5}>
        <SettingsContent />
      </FontScaleLimit>
    </FocusedScreenMount>
  );
}
