import CircleAlert from 'lucide-react-native/icons/circle-alert';
import X from 'lucide-react-native/icons/x';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import type { PickedFiles as List, ListedFile } from '@/lib/files/pickedFiles';
import { CHARCOAL, CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';
import { Picture } from '@/platform/picture';
import { Video } from '@/platform/video';
import { CORNER_OVERHANG, CornerButton } from './CornerButton';
import { Spinner } from './Spinner';

const SIDE = 88;

interface Props {
  list: Pick<List, 'store' | 'remove'>;
  /** What screen readers call a file, such as "photo". */
  noun: string;
}

/** The photos and videos of a form, each with its upload state and a button that removes it. */
export function PickedFiles({ list, noun }: Props) {
  const { files, isLocked } = useStore(list.store);
  return (
    <View style={styles.rows}>
      {files.map((file, index) => (
        <View key={file.uri} style={styles.tile}>
          <View
            accessible
            role="img"
            aria-label={`${noun} ${index + 1}${STATE_WORDS[file.state]}`}
            style={[styles.square, file.state === 'failed' && styles.failed]}
          >
            {file.kind === 'video' ? (
              <Video source={{ uri: file.uri }} style={styles.fill} />
            ) : (
              <Picture source={{ uri: file.uri }} style={styles.fill} />
            )}
            <FileState state={file.state} />
          </View>
          {!isLocked && (
            <CornerButton
              label={`Remove ${noun} ${index + 1}`}
              icon={<X size={18} strokeWidth={3} color={colours.white} />}
              colour="rgba(17,17,17,0.85)"
              onPress={() => list.remove(file.uri)}
            />
          )}
        </View>
      ))}
    </View>
  );
}

/** What screen readers say after the name of a file. */
export const STATE_WORDS = {
  chosen: '',
  sending: ', sending',
  sent: ', sent',
  failed: ', not sent',
} as const;

/** Covers the picture of a file that is being sent, or that couldn't be sent. */
export function FileState({ state }: Pick<ListedFile, 'state'>) {
  if (state !== 'sending' && state !== 'failed') return null;
  return (
    <View style={styles.cover}>
      {state === 'sending' ? (
        <Spinner isIcon colour={colours.soft} />
      ) : (
        <CircleAlert size={24} color={colours.error} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  rows: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end', gap: 2 },
  tile: { paddingTop: CORNER_OVERHANG, paddingRight: CORNER_OVERHANG },
  square: {
    width: SIDE,
    height: SIDE,
    overflow: 'hidden',
    borderRadius: 14,
    backgroundColor: CHARCOAL_ELEVATED,
  },
  failed: { borderWidth: 2, borderColor: colours.error },
  fill: { flex: 1 },
  cover: {
    position: 'absolute',
    inset: 0,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: CHARCOAL,
    opacity: 0.75,
  },
});
