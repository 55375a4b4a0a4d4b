import { StyleSheet } from 'react-native';
import { Text } from '@/components/ui/Text';
import { WEB_BASE_URL } from '@/lib/api/address';
import { dialog } from '@/platform/dialog';
import { links } from '@/platform/links';
import { AUTH_SCREEN_PALETTE as colours } from './palette';

export function LegalText() {
  return (
    <Text style={styles.text}>
      By creating an account you agree to our{'\n'}
      <LegalLink page="Terms of Service" path="/terms" /> and{' '}
      <LegalLink page="Privacy Policy" path="/privacy" />.
    </Text>
  );
}

function LegalLink({ page, path }: { page: string; path: string }) {
  const openLegalPage = () =>
    links
      .open(WEB_BASE_URL + path)
      .catch(() => dialog.tell(`Could not open ${page}`, 'Please try again when you have a connection.'));
  return (
    <Text role="link" onPress={openLegalPage} style={styles.link}>
      {page}
    </Text>
  );
}

const styles = StyleSheet.create({
  text: { marginTop: 12, fontSize: 13, lineHeight: 22, textAlign: 'center', color: colours.textMuted },
  link: { textDecorationLine: 'underline' },
});
