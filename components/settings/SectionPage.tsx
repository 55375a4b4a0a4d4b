import type { ReactNode } from 'react';
import { KeyboardAvoidingView, StyleSheet } from 'react-native';
import { Footer } from '@/components/ui/Footer';
import { FormScroll } from '@/components/ui/FormScroll';
import { useSettingsForm } from './settingsForm';

interface Props {
  children: ReactNode;
  /** Stays visible below the scrolling part, for the Save button: unsaved changes look like saved ones. */
  footer?: ReactNode;
}

/** A section of the settings, below its header. */
export const SectionPage = ({ children, footer }: Props) => (
  <KeyboardAvoidingView behavior="padding" style={styles.page}>
    <FormScroll
      isLocked={useSettingsForm().isSaving}
      showsVerticalScrollIndicator={false}
      contentContainerStyle={styles.section}
    >
      {children}
    </FormScroll>
    {footer && <Footer isAboveTabs>{footer}</Footer>}
  </KeyboardAvoidingView>
);

const styles = StyleSheet.create({
  page: { flex: 1 },
  section: { gap: 16, padding: 16, paddingBottom: 40 },
});
