import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { CHARCOAL_ELEVATED } from '@/lib/ui/theme';
import { Modal } from '@/platform/modal';
import { Picture } from '@/platform/picture';
import { Button } from './Button';

interface Props {
  photo: string | null;
  onClose: () => void;
}

export function PhotoPreview({ photo, onClose }: Props) {
  const { bottom } = useSafeAreaInsets();
  return (
    <Modal
      aria-label="Photo preview"
      transparent
      statusBarTranslucent
      visible={photo !== null}
      animationType="fade"
      onRequestClose={onClose}
    >
      <View style={[styles.page, { paddingBottom: bottom + 16 }]}>
        {photo !== null && (
          <Picture source={{ uri: photo }} fit="contain" aria-label="Photo" style={styles.photo} />
        )}
        <View style={styles.button}>
          <Button size="large" colour={CHARCOAL_ELEVATED} label="Close preview" onPress={onClose} />
        </View>
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, justifyContent: 'space-between', backgroundColor: 'rgba(0,0,0,0.95)' },
  photo: { width: '100%', height: '82%' },
  button: { paddingHorizontal: 16 },
});
