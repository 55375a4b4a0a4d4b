import Undo from 'lucide-react-native/icons/rotate-ccw';
import Trash from 'lucide-react-native/icons/trash-2';
import { StyleSheet, View } from 'react-native';
import { ACTIVITY_TYPE_ICONS } from '@/components/activities/activityTypeIcons';
import { Button } from '@/components/ui/Button';
import { IconTile } from '@/components/ui/IconTile';
import { ProgressBar } from '@/components/ui/ProgressBar';
import { Text } from '@/components/ui/Text';
import {
  binCountdown,
  type DeletedActivity,
  deleteLibraryActivityForever,
  restoreLibraryActivity,
} from '@/lib/activities/bin';
import { activityTypeColor, normalizeActivityType } from '@/lib/activityTypes';
import { formatCount, formatDuration, joinFacts } from '@/lib/ui/format';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';

interface Props {
  activity: DeletedActivity;
  /** Called when the activity has left the bin: restored, or deleted for good. */
  onRemoved: (isRestored: boolean) => void;
}

/** An activity in the bin, with the time it has left. */
export function BinRow({ activity, onRemoved }: Props) {
  const { id, name, distance, ascent, duration, activityType, deletedAt } = activity;
  const { label, colour, passed } = binCountdown(deletedAt);
  const restore = useAction(() => restoreLibraryActivity(id).then(() => onRemoved(true)), {
    failure: { title: 'Activity not restored', message: 'Please try again.' },
  });
  const remove = useAction(() => deleteLibraryActivityForever(id).then(() => onRemoved(false)), {
    question: {
      title: 'Permanently Delete?',
      message: `"${name}" will be permanently removed and cannot be recovered.`,
      yes: 'Delete Forever',
      isDestructive: true,
    },
    failure: { title: 'Activity not deleted', message: 'Please try again.' },
  });
  const isBusy = restore.isBusy || remove.isBusy;
  const figures = joinFacts([
    distance > 0 && `${(distance / 1000).toFixed(1)} km`,
    ascent > 0 && `↑ ${formatCount(ascent)}m`,
    duration > 0 && formatDuration(duration),
  ]);
  return (
    <View style={styles.row}>
      <View style={styles.top}>
        <IconTile
          Icon={ACTIVITY_TYPE_ICONS[normalizeActivityType(activityType)]}
          colour={activityTypeColor(activityType)}
          size={44}
        />
        <View style={styles.texts}>
          <Text numberOfLines={1} look="name">
            {name}
          </Text>
          {figures !== '' && <Text look="small">{figures}</Text>}
          <Text style={[styles.left, { color: colour }]}>{label}</Text>
        </View>
      </View>
      <ProgressBar share={passed} colour={colour} />
      <View style={styles.buttons}>
        <Button
          kind="outline"
          size="small"
          Icon={Undo}
          colour={colours.mint}
          label="Restore"
          spoken={`Restore ${name}`}
          isBusy={restore.isBusy}
          disabled={isBusy}
          onPress={restore.run}
          style={styles.restore}
        />
        <Button
          kind="quiet"
          size="small"
          Icon={Trash}
          label="Delete"
          spoken={`Delete ${name} forever`}
          isBusy={remove.isBusy}
          disabled={isBusy}
          onPress={remove.run}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { gap: 12, padding: 14, borderRadius: 18, backgroundColor: CHARCOAL_CARD },
  top: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1, gap: 2 },
  left: { fontSize: 13, fontWeight: '700' },
  buttons: { flexDirection: 'row', gap: 10 },
  restore: { flex: 1 },
});
