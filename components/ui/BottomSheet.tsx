import type { ReactNode } from 'react';
import { KeyboardAvoidingView, Modal, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { CHARCOAL_BORDER, CHARCOAL_CARD } from '@/lib/ui/theme';

interface Props {
  visible: boolean;
  /** The phone's back button. */
  onClose: () => void;
  /** Lives from the opening of the sheet to its closing. */
  children: ReactNode;
}

/** Slides up over the dimmed screen and scrolls when it is taller than that. */
export function BottomSheet({ visible, onClose, children }: Props) {
  const { bottom } = useSafeAreaInsets();
  return (
    <Modal transparent statusBarTranslucent visible={visible} animationType="slide" onRequestClose={onClose}>
      <KeyboardAvoidingView behavior="padding" style={styles.dimmed}>
        <View style={styles.sheet}>
          <View style={styles.handle} />
          <ScrollView
            keyboardShouldPersistTaps="handled"
            style={styles.scroll}
            contentContainerStyle={[styles.content, { paddingBottom: bottom + 20 }]}
          >
            {children}
          </ScrollView>
        </View>
      </KeyboardAvoidingView>
    </Modal>
  );
}

const styles = StyleSheet.create({
  dimmed: { flex: 1, justifyContent: 'flex-end', backgroundColor: 'rgba(0,0,0,0.72)' },
  sheet: {
    maxHeight: '88%',
    borderTopLeftRadius: 24,
    borderTopRightRadius: 24,
    borderWidth: 1,
    borderBottomWidth: 0,
    borderColor: CHARCOAL_BORDER,
    backgroundColor: CHARCOAL_CARD,
  },
  handle: {
    alignSelf: 'center',
    width: 44,
    height: 5,
    marginVertical: 10,
    borderRadius: 3,
    backgroundColor: '#475569',
  },
  // Browsers focus it when the sheet opens, and would draw a frame around it.
  scroll: { outlineStyle: 'solid', outlineWidth: 0 },
  content: { gap: 16, paddingHorizontal: 16, paddingTop: 6 },
});
