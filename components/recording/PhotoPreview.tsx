import { Modal, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Picture } from '@/platform/picture';
import { BigButton } from './BigButton';

interface Props {
  photo: string | null;
  onClose: () => void;
}

export function PhotoPreview({ photo, onClose }: Props) {
  const { bottom } = useSafeAreaInsets();
  return (
    <Modal
      transparent
      statusBarTranslucent
      visible={photo !== null}
      animationType="fade"
      onRequestClose={onClose}
    >
      <View style={[styles.page, { paddingBottom: bottom + 16 }]}>
        {photo !== null && (
          <Picture source={{ uri: photo }} fit="contain" accessibilityLabel="Photo" style={styles.photo} />
        )}
        <View style={styles.button}>
          <BigButton label="Close preview" fill="#2b2b2b" onPress={onClose} />
        </View>
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, justifyContent: 'space-between', backgroundColor: 'rgba(0,0,0,0.95)' },
  photo: { width: '100%', height: '82%' },
  button: { flexDirection: 'row', paddingHorizontal: 16 },
});
