import { StyleSheet } from 'react-native';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { AUTH_SCREEN_PALETTE as colours } from './palette';

export function LoginLink({ onPress, disabled = false }: { onPress: () => void; disabled?: boolean }) {
  return (
    <Press
      role="link"
      aria-label="Log in to an existing account"
      disabled={disabled}
      onPress={onPress}
      style={styles.link}
    >
      <Text style={styles.question}>Already have an account?</Text>
      <Text style={styles.answer}>Log in →</Text>
    </Press>
  );
}

const styles = StyleSheet.create({
  link: { alignSelf: 'center', marginTop: 14, paddingVertical: 6, paddingHorizontal: 16 },
  question: { fontSize: 14, lineHeight: 21, textAlign: 'center', color: colours.textSub },
  answer: { fontSize: 14, lineHeight: 21, fontWeight: '700', textAlign: 'center', color: colours.green },
});
