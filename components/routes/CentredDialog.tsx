import type { ReactNode } from 'react';
import { KeyboardAvoidingView, ScrollView, StyleSheet, View } from 'react-native';
import { CHARCOAL_BORDER, CHARCOAL_CARD } from '@/lib/ui/theme';
import { Modal } from '@/platform/modal';

interface Props {
  /** What screen readers call the dialog. */
  label: string;
  visible: boolean;
  /** Called when the user presses the back key. */
  onClose: () => void;
  /** The card's border colour, for serious warnings. */
  border?: string;
  children: ReactNode;
}

/** A modal card in the middle of the dimmed screen. */
export function CentredDialog({ label, visible, onClose, border = CHARCOAL_BORDER, children }: Props) {
  return (
    <Modal
      aria-label={label}
      transparent
      statusBarTranslucent
      visible={visible}
      animationType="fade"
      onRequestClose={onClose}
    >
      <KeyboardAvoidingView behavior="padding" style={styles.dimmed}>
        <View style={[styles.card, { borderColor: border }]}>
          <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
            {children}
          </ScrollView>
        </View>
      </KeyboardAvoidingView>
    </Modal>
  );
}

const styles = StyleSheet.create({
  dimmed: { flex: 1, justifyContent: 'center', padding: 20, backgroundColor: 'rgba(0,0,0,0.82)' },
  card: {
    alignSelf: 'center',
    width: '100%',
    maxWidth: 480,
    maxHeight: '90%',
    borderRadius: 22,
    borderWidth: 1,
    backgroundColor: CHARCOAL_CARD,
  },
  content: { gap: 14, padding: 18 },
});
