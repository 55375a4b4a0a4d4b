import { StyleSheet } from 'react-native';
import { WEB_ORIGIN } from '@/lib/api/address';
import { dialog } from '@/platform/dialog';
import { links } from '@/platform/links';
import { FormText } from './FormText';
import { AUTH_SCREEN_PALETTE as colours } from './palette';

export function LegalText() {
  return (
    <FormText style={styles.text}>
      By creating an account you agree to our{'\n'}
      <LegalLink page="Terms of Service" path="/terms" /> and{' '}
      <LegalLink page="Privacy Policy" path="/privacy" />.
    </FormText>
  );
}

function LegalLink({ page, path }: { page: string; path: string }) {
  const openLegalPage = () =>
    links
      .open(WEB_ORIGIN + path)
      .catch(() => dialog.tell(`Could not open ${page}`, 'Please try again when you have a connection.'));
  return (
    <FormText role="link" onPress={openLegalPage} style={styles.link}>
      {page}
    </FormText>
  );
}

const styles = StyleSheet.create({
  text: { marginTop: 12, fontSize: 13, lineHeight: 22, textAlign: 'center', color: colours.textMuted },
  link: { textDecorationLine: 'underline' },
});
