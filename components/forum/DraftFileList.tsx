import RouteIcon from 'lucide-react-native/icons/route';
import X from 'lucide-react-native/icons/x';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { IconButton } from '@/components/ui/IconButton';
import { FileState, STATE_WORDS } from '@/components/ui/PickedFiles';
import { Text } from '@/components/ui/Text';
import type { ListedFile } from '@/lib/files/pickedFiles';
import type { DraftFiles } from '@/lib/forum/draftFiles';
import { CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';
import { Picture } from '@/platform/picture';

interface Props {
  list: DraftFiles;
  /** Small chips on one line, for a reply. Otherwise, each file has a row. */
  isStrip?: boolean;
}

/** The files of a draft with their names and upload states, and a button that removes each. */
export function DraftFileList({ list, isStrip = false }: Props) {
  const { files, isLocked } = useStore(list.store);
  const entries = files.map((file, index) => (
    <View key={file.uri} style={[styles.entry, isStrip ? styles.chip : styles.row]}>
      <Thumbnail file={file} side={isStrip ? 32 : 44} />
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.name}>
          {file.name}
        </Text>
        {!isStrip && (
          <Text look="small">
            {typeOf(file)} · item {index + 1}
          </Text>
        )}
      </View>
      <IconButton
        Icon={X}
        size={18}
        label={`Remove ${file.name}`}
        disabled={isLocked}
        onPress={() => list.remove(file.uri)}
      />
    </View>
  ));
  if (!isStrip) return <View style={styles.rows}>{entries}</View>;
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={styles.strip}
      contentContainerStyle={styles.chips}
    >
      {entries}
    </ScrollView>
  );
}

const typeOf = ({ kind }: ListedFile) => (kind ? 'Photo' : 'GPX route');

const Thumbnail = ({ file, side }: { file: ListedFile; side: number }) => (
  <View
    accessible
    role="img"
    aria-label={`${typeOf(file)}${STATE_WORDS[file.state]}`}
    style={[styles.thumbnail, { width: side, height: side }]}
  >
    {file.kind ? (
      <Picture source={{ uri: file.uri }} style={StyleSheet.absoluteFill} />
    ) : (
      <RouteIcon size={side / 2} color={colours.leaf} />
    )}
    <FileState state={file.state} />
  </View>
);

const styles = StyleSheet.create({
  rows: { gap: 8 },
  strip: { flexGrow: 0 },
  chips: { gap: 8 },
  entry: { flexDirection: 'row', alignItems: 'center', gap: 10, backgroundColor: CHARCOAL_ELEVATED },
  row: { padding: 8, borderRadius: 14 },
  chip: { maxWidth: 200, paddingLeft: 6, borderRadius: 12 },
  thumbnail: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden', borderRadius: 8 },
  texts: { flexGrow: 1, flexShrink: 1, gap: 2 },
  name: { color: colours.text, fontSize: 14, fontWeight: '600' },
});
