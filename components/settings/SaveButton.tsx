import Check from 'lucide-react-native/icons/check';
import { Button } from '@/components/ui/Button';
import { useVisit } from './visit';

interface Props {
  label?: string;
  spoken: string;
  onPress: () => void;
}

/** One save at a time: all of them wait while one runs. */
export function SaveButton({ label = 'Save Changes', spoken, onPress }: Props) {
  const { isSaving } = useVisit();
  return <Button Icon={Check} label={label} spoken={spoken} isBusy={isSaving} onPress={onPress} />;
}
