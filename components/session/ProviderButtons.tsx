import { StyleSheet, View } from 'react-native';
import { handleAppleAuth } from '@/lib/session/apple';
import type { AuthCapabilities } from '@/lib/session/capabilities';
import { handleGoogleAuth } from '@/lib/session/google';
import { AppleSignInButton } from './AppleSignInButton';
import { Divider } from './Divider';
import { GoogleSignInButton } from './GoogleSignInButton';

interface Props {
  mode: 'sign-in' | 'sign-up';
  /** Undefined while the service is being asked. */
  capabilities: AuthCapabilities | undefined;
  returnRoute: string | null;
  /** What the form is busy with. Until that is done, all buttons are disabled. */
  running: string | null;
  run: (kind: 'google' | 'apple', work: () => Promise<string | undefined>) => Promise<void>;
}

/** The buttons below a form for signing in with an account of another provider. */
export function ProviderButtons({ mode, capabilities, returnRoute, running, run }: Props) {
  return (
    <View style={styles.providers}>
      <Divider label={mode === 'sign-in' ? 'or continue with' : 'or sign up with'} />
      <GoogleSignInButton
        mode={mode}
        isAvailable={capabilities?.googleSignIn}
        loading={running === 'google'}
        disabled={running !== null}
        onPress={() => void run('google', async () => (await handleGoogleAuth(returnRoute)).error)}
      />
      <AppleSignInButton
        mode={mode}
        serverAvailable={capabilities?.appleSignIn === true}
        loading={running === 'apple'}
        disabled={running !== null}
        onPress={() => void run('apple', async () => (await handleAppleAuth(returnRoute)).error)}
      />
    </View>
  );
}

const styles = StyleSheet.create({ providers: { gap: 16, marginTop: 22 } });
