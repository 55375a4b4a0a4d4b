import Trash from 'lucide-react-native/icons/trash-2';
import { StyleSheet } from 'react-native';
import { useMoveToBin } from '@/components/activities/useMoveToBin';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Text } from '@/components/ui/Text';
import { colours } from '@/lib/ui/theme';

export function DangerSection({ activityId, onMoved }: { activityId: string; onMoved: () => void }) {
  const bin = useMoveToBin(activityId, onMoved);
  return (
    <Card title="Danger Zone">
      <Text style={styles.note}>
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

const styles = StyleSheet.create({ note: { color: colours.muted, fontSize: 14, lineHeight: 20 } });
