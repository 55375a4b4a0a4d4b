import CircleAlert from 'lucide-react-native/icons/circle-alert';
import FileText from 'lucide-react-native/icons/file-text';
import X from 'lucide-react-native/icons/x';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import type { PickedFiles as List, ListedFile } from '@/lib/files/pickedFiles';
import { CHARCOAL, CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';
import { Picture } from '@/platform/picture';
import { Video } from '@/platform/video';
import { CORNER_OVERHANG, CornerButton } from './CornerButton';
import { Press } from './Press';
import { Spinner } from './Spinner';
import { Text } from './Text';

const SIDE = 88;

interface Props {
  list: Pick<List, 'store' | 'remove'>;
  /** What screen readers call a file, such as "photo". Without it, they say the file's name. */
  noun?: string;
  /** Shows a file in a larger view. */
  onPress?: (file: ListedFile, index: number) => void;
  /** Shown after the last file, such as a button that adds more. */
  children?: ReactNode;
}

/** The files of a form, each with its upload state and a button that removes it. */
export function PickedFiles({ list, noun, onPress, children }: Props) {
  const { files, isLocked } = useStore(list.store);
  const spoken = ({ name }: ListedFile, index: number) =>
    (!noun && name) || `${noun ?? 'attachment'} ${index + 1}`;
  return (
    <View style={styles.rows}>
      {files.map((file, index) => (
        <View key={file.uri} style={styles.tile}>
          <Press
            role={onPress ? 'button' : 'img'}
            aria-label={`${onPress ? 'Open ' : ''}${spoken(file, index)}${STATE_WORDS[file.state]}`}
            disabled={!onPress}
            onPress={() => onPress?.(file, index)}
            style={[styles.square, file.state === 'failed' && styles.failed]}
          >
            <Content file={file} />
            {file.state === 'sending' && (
              <View style={styles.cover}>
                <Spinner isIcon colour={colours.soft} />
              </View>
            )}
            {file.state === 'failed' && (
              <View style={styles.cover}>
                <CircleAlert size={24} color={colours.error} />
              </View>
            )}
          </Press>
          {!isLocked && (
            <CornerButton
              label={`Remove ${spoken(file, index)}`}
              icon={<X size={18} strokeWidth={3} color={colours.white} />}
              colour="rgba(17,17,17,0.85)"
              onPress={() => list.remove(file.uri)}
            />
          )}
        </View>
      ))}
      {children}
    </View>
  );
}

const STATE_WORDS = { chosen: '', sending: ', sending', sent: ', sent', failed: ', not sent' } as const;

function Content({ file }: { file: ListedFile }) {
  if (file.kind === 'video') return <Video source={{ uri: file.uri }} style={styles.fill} />;
  if (file.kind === 'image') return <Picture source={{ uri: file.uri }} style={styles.fill} />;
  return (
    <View style={styles.document}>
      <FileText size={24} color={colours.soft} />
      <Text numberOfLines={2} style={styles.name}>
        {file.name}
      </Text>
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
    // Without `onPress`, the file is disabled, but mustn't be dimmed.
    opacity: 1,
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
  document: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 6, padding: 6 },
  name: { fontSize: 12, color: colours.soft, textAlign: 'center' },
});
