import ArrowDown from 'lucide-react-native/icons/arrow-down';
import ArrowUp from 'lucide-react-native/icons/arrow-up';
import Trash from 'lucide-react-native/icons/trash-2';
import { StyleSheet, View } from 'react-native';
import { ActivityMediaView } from '@/components/media/ActivityMediaView';
import { IconButton } from '@/components/ui/IconButton';
import { TextField } from '@/components/ui/TextField';
import type { ActivityEditor } from '@/lib/activities/activityEditor';
import { type EditedMedia, moveMedia } from '@/lib/activities/editing';
import { colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';

interface Props {
  item: EditedMedia;
  index: number;
  count: number;
  editor: ActivityEditor;
}

export function MediaRow({ item, index, count, editor }: Props) {
  const change = (part: (media: EditedMedia[]) => EditedMedia[]) =>
    editor.set({ media: part(editor.store.getState().form.media) });
  const remove = useAction(() => editor.removeMedia(item.id), {
    question: {
      title: 'Remove Photo',
      message: 'Remove this photo from the activity?',
      yes: 'Remove',
      isDestructive: true,
    },
    failure: { title: 'Photo not removed', message: 'Please try again.' },
  });
  return (
    <View style={styles.row}>
      <ActivityMediaView url={item.url} mediaType={item.mediaType} style={styles.picture} />
      <View style={styles.rest}>
        <TextField
          hidesLabel
          label={`Caption for media ${index + 1}`}
          placeholder="Add a caption…"
          maxLength={500}
          value={item.caption ?? ''}
          onChangeText={(caption) => change((media) => media.with(index, { ...item, caption }))}
        />
        <View style={styles.buttons}>
          <IconButton
            Icon={ArrowUp}
            label={`Move media ${index + 1} earlier`}
            disabled={index === 0}
            onPress={() => change((media) => moveMedia(media, index, -1))}
          />
          <IconButton
            Icon={ArrowDown}
            label={`Move media ${index + 1} later`}
            disabled={index === count - 1}
            onPress={() => change((media) => moveMedia(media, index, 1))}
          />
          <View style={styles.gap} />
          <IconButton
            Icon={Trash}
            colour={colours.error}
            label={`Remove media ${index + 1}`}
            isBusy={remove.isBusy}
            onPress={remove.run}
          />
        </View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 10 },
  picture: { width: 76, height: 76, borderRadius: 12 },
  rest: { flex: 1 },
  buttons: { flexDirection: 'row' },
  gap: { flex: 1 },
});
