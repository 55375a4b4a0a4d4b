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
import { useNow } from '@/lib/ui/useNow';

interface Props {
  activity: DeletedActivity;
  /** Called when the activity has left the bin: restored, or deleted for good. */
  onRemoved: (isRestored: boolean) => void;
  /** Shown under the name in the activity library, instead of the figures and the time that the activity has left. */
  libraryTexts?: readonly string[];
}

/** A deleted activity, which can be restored or deleted for good. */
export function BinRow({ activity, onRemoved, libraryTexts }: Props) {
  const { id, name, distance, ascent, duration, activityType, deletedAt } = activity;
  const { countdownLabel, urgencyColor, passed } = binCountdown(deletedAt, useNow());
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
          {(libraryTexts ?? [figures]).filter(Boolean).map((text) => (
            <Text key={text} look="small">
              {text}
            </Text>
          ))}
          {!libraryTexts && <Text style={[styles.left, { color: urgencyColor }]}>{countdownLabel}</Text>}
        </View>
      </View>
      {!libraryTexts && <ProgressBar share={passed} colour={urgencyColor} />}
      <View style={styles.buttons}>
        <Button
          kind="outline"
          size="small"
          Icon={Undo}
          colour={colours.mint}
          label={restore.isBusy ? 'Restoring…' : 'Restore'}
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
          label={remove.isBusy ? 'Deleting…' : libraryTexts ? 'Delete forever' : 'Delete'}
          spoken={libraryTexts ? `Permanently delete ${name}` : `Delete ${name} forever`}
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
