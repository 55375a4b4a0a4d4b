import Trash from 'lucide-react-native/icons/trash-2';
import { useMoveToBin } from '@/components/activities/useMoveToBin';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Text } from '@/components/ui/Text';

const TEXTS = {
  title: 'Move to Bin',
  message:
    'This activity will be moved to Recently Deleted. You can restore it within 7 days from your account before it is permanently removed.',
  failure: { title: 'Activity not moved', message: 'Please try again.' },
};

export function DangerSection({ activityId, onMoved }: { activityId: string; onMoved: () => void }) {
  const bin = useMoveToBin(activityId, TEXTS, onMoved);
  return (
    <Card title="Danger Zone">
      <Text look="note">
        Moves to Recently Deleted for 7 days. You can restore it from your account at any time.
      </Text>
      <Button
        kind="danger"
        Icon={Trash}
        label={bin.isBusy ? 'Moving…' : 'Move to Bin'}
        isBusy={bin.isBusy}
        onPress={bin.run}
      />
    </Card>
  );
}
