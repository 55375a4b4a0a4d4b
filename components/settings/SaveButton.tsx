import Check from 'lucide-react-native/icons/check';
import { Button } from '@/components/ui/Button';
import { useSettingsForm } from './settingsForm';

interface Props {
  label?: string;
  spoken: string;
  onPress: () => void;
}

/** Only one save runs at a time. All save buttons are busy until it ends. */
export function SaveButton({ label = 'Save Changes', spoken, onPress }: Props) {
  const { isSaving } = useSettingsForm();
  return <Button Icon={Check} label={label} spoken={spoken} isBusy={isSaving} onPress={onPress} />;
}
