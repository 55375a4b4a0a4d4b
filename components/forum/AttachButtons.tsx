import ImagePlus from 'lucide-react-native/icons/image-plus';
import RouteIcon from 'lucide-react-native/icons/route';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { Button } from '@/components/ui/Button';
import { chooseGpx, choosePhotos, type DraftFiles, MAX_FORUM_FILES } from '@/lib/forum/draftFiles';

interface Props {
  list: DraftFiles;
  /** What the files are added to: "reply" or "forum post". */
  to: string;
  /** Called with an error message, or with "" when the user starts to choose a file. */
  onMessage: (message: string) => void;
}

/** Buttons that add photos and route files to a draft. Hidden once the draft is full. */
export function AttachButtons({ list, to, onMessage }: Props) {
  const { files, isChoosing, isLocked } = useStore(list.store);
  const add = (choose: typeof choosePhotos) => async () => {
    onMessage('');
    onMessage(await choose(list));
  };
  const disabled = isChoosing || isLocked;
  if (files.length >= MAX_FORUM_FILES) return null;
  return (
    <View style={styles.row}>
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
        onPress={add(chooseGpx)}
        style={styles.button}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  button: { alignSelf: 'center' },
});
