import ImagePlus from 'lucide-react-native/icons/image-plus';
import RouteIcon from 'lucide-react-native/icons/route';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { Button } from '@/components/ui/Button';
import { Text } from '@/components/ui/Text';
import { choosePhotos, chooseRoute, type DraftFiles, MOST_FORUM_FILES } from '@/lib/forum/draftFiles';
import { colours } from '@/lib/ui/theme';

interface Props {
  list: DraftFiles;
  /** What they are added to: "reply", "forum post". */
  to: string;
  /** What the user must be told, or "" as a pick begins. */
  onMessage: (message: string) => void;
}

/** Adds photos and route files to a draft. */
export function AttachButtons({ list, to, onMessage }: Props) {
  const { files, isChoosing, isLocked } = useStore(list.store);
  const add = (choose: typeof choosePhotos) => async () => {
    onMessage('');
    onMessage(await choose(list));
  };
  const disabled = isChoosing || isLocked;
  return (
    <View style={styles.row}>
      {files.length < MOST_FORUM_FILES && (
        <>
          <Button
            kind="quiet"
            size="small"
            Icon={ImagePlus}
            label="Photo"
            spoken={`Add photos to ${to}`}
            disabled={disabled}
            onPress={add(choosePhotos)}
            style={styles.button}
          />
          <Button
            kind="quiet"
            size="small"
            Icon={RouteIcon}
            label="GPX"
            spoken={`Add GPX route to ${to}`}
            disabled={disabled}
            onPress={add(chooseRoute)}
            style={styles.button}
          />
        </>
      )}
      <Text style={styles.count}>
        {files.length}/{MOST_FORUM_FILES}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  button: { alignSelf: 'center' },
  count: { marginLeft: 'auto', color: colours.muted, fontSize: 13, fontVariant: ['tabular-nums'] },
});
