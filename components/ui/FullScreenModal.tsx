import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { initialWindowMetrics, SafeAreaProvider } from 'react-native-safe-area-context';
import { CHARCOAL } from '@/lib/ui/theme';
import { Modal } from '@/platform/modal';
import { Page } from './Page';

interface Props {
  /** What screen readers say when it opens. */
  label: string;
  /** Called by the back key, or by Escape in a browser. */
  onClose: () => void;
  children: ReactNode;
}

/** A window that slides in over the whole screen. */
export const FullScreenModal = ({ label, onClose, children }: Props) => (
  <Modal aria-label={label} visible statusBarTranslucent animationType="slide" onRequestClose={onClose}>
    {/* The screens may start below the import banner. This window reaches under the phone's status bar. */}
    <SafeAreaProvider initialMetrics={initialWindowMetrics} style={styles.screen}>
      <Page>{children}</Page>
    </SafeAreaProvider>
  </Modal>
);

const styles = StyleSheet.create({ screen: { backgroundColor: CHARCOAL } });
