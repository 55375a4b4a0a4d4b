import { StyleSheet } from 'react-native';
import { Text } from '@/components/ui/Text';
import { build } from '@/platform/build';
import { OAuthButton } from './OAuthButton';

interface Props {
  mode: 'sign-in' | 'sign-up';
  /** Whether the service accepts sign-ins with Apple. */
  serverAvailable: boolean;
  loading: boolean;
  disabled: boolean;
  onPress: () => void;
}

/** Shown on iPhones only. */
export function AppleSignInButton({ mode, serverAvailable, ...button }: Props) {
  if (build.system !== 'ios' || !serverAvailable) return null;
  return (
    <OAuthButton
      {...button}
      label={mode === 'sign-in' ? 'Sign in with Apple' : 'Sign up with Apple'}
      // In the system's font, this character is Apple's logo.
      icon={<Text style={styles.mark}>{'\uf8ff'}</Text>}
      iconColor="#000000"
      dim="#ffffff"
      border="#ffffff"
    />
  );
}

const styles = StyleSheet.create({ mark: { fontFamily: 'System', fontSize: 19, color: '#000000' } });
