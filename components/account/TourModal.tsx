import { useEffect, useRef } from 'react';
import { Modal, StyleSheet, useWindowDimensions, View } from 'react-native';
import { markAccountTourSeen } from '@/lib/session/tour';
import { navigation } from '@/platform/navigation';
import { Tour } from './Tour';

// The dialog fades out before the screen behind it changes.
const LEAVE_AFTER_MS = 200;

interface Props {
  visible: boolean;
  /** The walker's first look round, which ends on their own trails. */
  isFirstTime: boolean;
  /** Where the tour leads otherwise; without it the walker stays where they are. */
  returnPath?: string;
  onClose: () => void;
}

export function TourModal({ visible, isFirstTime, returnPath, onClose }: Props) {
  const { height } = useWindowDimensions();
  const leaving = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(leaving.current), []);

  function close() {
    markAccountTourSeen().catch(() => {});
    onClose();
    clearTimeout(leaving.current);
    const next = isFirstTime ? '/(tabs)/mytrails' : returnPath;
    if (next) leaving.current = setTimeout(() => navigation.replace(next), LEAVE_AFTER_MS);
  }

  return (
    <Modal
      transparent
      statusBarTranslucent
      aria-label="Take the Tour"
      visible={visible}
      animationType="fade"
      onRequestClose={close}
    >
      {/* Browsers focus the first thing that can take it, and would draw a frame around a button. */}
      <View tabIndex={-1} style={styles.overlay}>
        {/* One height for all steps: the buttons stay under the thumb. */}
        <View style={[styles.dialog, { height: Math.min(760, height * 0.92) }]}>
          <Tour onClose={close} />
        </View>
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  overlay: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 14,
    backgroundColor: 'rgba(6,8,7,0.94)',
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  dialog: {
    width: '100%',
    maxWidth: 560,
    overflow: 'hidden',
    borderRadius: 24,
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.08)',
    backgroundColor: '#151817',
  },
});
