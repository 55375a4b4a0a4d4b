import { useNavigation, useRouter } from 'expo-router';
import ArrowRight from 'lucide-react-native/icons/arrow-right';
import LockKeyhole from 'lucide-react-native/icons/lock-keyhole';
import Mail from 'lucide-react-native/icons/mail';
import { type ComponentProps, useRef, useState } from 'react';
import { StyleSheet, type TextInput, View } from 'react-native';
import { useStore } from 'zustand';
import { lazyScreen } from '@/components/navigation/lazyScreen';
import { Notice } from '@/components/ui/Notice';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { CLOSED_AUTH_CAPABILITIES, loadAuthCapabilities } from '@/lib/session/capabilities';
import { sessionStore } from '@/lib/session/currentSession';
import { requestPasswordReset, signInWithEmail } from '@/lib/session/emailSignIn';
import { EMAIL_MAX_LENGTH, passwordResetProblem, signInProblem } from '@/lib/session/forms';
import { routeAfterSignIn } from '@/lib/session/routeAfterSignIn';
import { hasSeenAccountTour } from '@/lib/session/tour';
import { LEAVING, useFormOperation } from '@/lib/ui/useFormOperation';
import { useLoad } from '@/lib/ui/useLoad';
import { build } from '@/platform/build';
import { navigation } from '@/platform/navigation';
import { AuthPage } from './AuthPage';
import { FormCard } from './FormCard';
import { InputField } from './InputField';
import { ProviderButtons } from './ProviderButtons';
import { AUTH_SCREEN_PALETTE as colours } from './palette';
import { SubmitButton } from './SubmitButton';

const TourModal = lazyScreen(async () => (await import('@/components/account/TourModal')).TourModal);

const COME_BACK = 'Sign in to continue. We’ll take you back to where you left off.';

export function LoginForm({ returnRoute }: { returnRoute: string | null }) {
  const router = useRouter();
  const screen = useNavigation();
  const [email, setEmail] = useState('');
  const [password, setPassword] = useState('');
  const [tour, setTour] = useState<'open' | 'closed' | null>(null);
  const passwordField = useRef<TextInput>(null);
  const { running, message, setMessage, run } = useFormOperation<'login' | 'forgot' | 'google' | 'apple'>();
  const isLocked = running !== null;

  // When the service has ended the session, the user should learn why they are here.
  const wasSignedOut = useStore(sessionStore, ({ endedBy }) => endedBy === 'service');
  const hint =
    returnRoute !== null ? COME_BACK : wasSignedOut && 'Your session has expired. Please sign in again.';

  function handleLogin() {
    const problem = signInProblem(email, password);
    if (problem) return setMessage(problem);
    void run('login', signIn, 'Scarrowden could not connect. Check your internet connection and try again.');
  }

  async function signIn(): Promise<typeof LEAVING> {
    const recovered = await signInWithEmail(email, password);
    const isWalkWaiting = returnRoute === null && recovered !== 'none';
    // The tour opens on top of this screen. Skip it if the user has already gone on to the sign-up screen.
    if (isWalkWaiting || (await hasSeenAccountTour()) || !screen.isFocused()) {
      navigation.reset(routeAfterSignIn(returnRoute, recovered));
    } else {
      setTour('open');
    }
    return LEAVING;
  }

  function handleForgotPassword() {
    const problem = passwordResetProblem(email);
    if (problem) return setMessage(problem);
    void run(
      'forgot',
      async () => {
        await requestPasswordReset(email);
        return '✓ If that email exists, a reset link has been sent.';
      },
      'Network error. Please try again.',
    );
  }

  return (
    <AuthPage topSpace={84}>
      <View style={styles.pill}>
        <View style={styles.dot} />
        <Text role="heading" style={styles.pillLabel}>
          Sign In
        </Text>
      </View>
      <FormCard message={message}>
        {hint && message === '' && <Notice Icon={ArrowRight} text={hint} />}
        <InputField
          kind="email"
          label="Email Address"
          Icon={Mail}
          value={email}
          onChangeText={(text) => {
            setEmail(text);
            setMessage('');
          }}
          placeholder="you@example.com"
          maxLength={EMAIL_MAX_LENGTH}
          returnKeyType="next"
          onSubmit={() => passwordField.current?.focus()}
        />
        <InputField
          ref={passwordField}
          kind="password"
          label="Password"
          Icon={LockKeyhole}
          value={password}
          onChangeText={(text) => {
            setPassword(text);
            setMessage('');
          }}
          placeholder="••••••••••"
          returnKeyType="done"
          onSubmit={handleLogin}
        />
        <Press
          aria-label="Forgot password?"
          aria-busy={running === 'forgot'}
          disabled={isLocked}
          onPress={handleForgotPassword}
          style={styles.forgot}
        >
          <Text style={styles.forgotLabel}>
            {running === 'forgot' ? 'Sending reset email…' : 'Forgot password?'}
          </Text>
        </Press>
        <SubmitButton
          label="Sign In"
          spoken="Sign in"
          isBusy={running === 'login'}
          disabled={isLocked}
          onPress={handleLogin}
        />
      </FormCard>
      <Providers returnRoute={returnRoute} running={running} run={run} />
      <Press
        role="link"
        aria-label="Create a free account"
        onPress={() =>
          router.push(returnRoute ? { pathname: '/signup', params: { returnTo: returnRoute } } : '/signup')
        }
        style={styles.signUp}
      >
        <Text style={styles.question}>
          Don't have an account? <Text style={styles.answer}>Create a free account →</Text>
        </Text>
      </Press>
      <Text style={styles.version}>Scarrowden v{build.version}</Text>
      {tour && (
        <TourModal
          visible={tour === 'open'}
          isFirstTime={returnRoute === null}
          returnPath={returnRoute ?? undefined}
          onClose={() => setTour('closed')}
        />
      )}
    </AuthPage>
  );
}

/** A component of its own, so that the form isn't rendered again when the service answers. */
function Providers(props: Omit<ComponentProps<typeof ProviderButtons>, 'mode' | 'capabilities'>) {
  const { error, value } = useLoad('capabilities', loadAuthCapabilities, { retries: 'never' });
  return (
    <ProviderButtons {...props} mode="sign-in" capabilities={error ? CLOSED_AUTH_CAPABILITIES : value} />
  );
}

const styles = StyleSheet.create({
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'center',
    gap: 7,
    marginTop: 18,
    marginBottom: 20,
    paddingVertical: 6,
    paddingHorizontal: 14,
    borderRadius: 999,
    borderWidth: 1,
    borderColor: colours.purpleBorder,
    backgroundColor: colours.purpleDim,
  },
  dot: { width: 6, height: 6, borderRadius: 3, backgroundColor: colours.purple },
  pillLabel: {
    fontSize: 11,
    fontWeight: '700',
    letterSpacing: 1.5,
    textTransform: 'uppercase',
    color: colours.purple,
  },
  forgot: { alignSelf: 'flex-end', minHeight: 44, marginVertical: -10, justifyContent: 'center' },
  forgotLabel: { fontSize: 14, fontWeight: '600', color: colours.textSub },
  signUp: { minHeight: 48, marginTop: 14, justifyContent: 'center' },
  question: { fontSize: 14, lineHeight: 22, textAlign: 'center', color: colours.textSub },
  answer: { fontSize: 14, fontWeight: '700', color: colours.green },
  version: { marginTop: 'auto', paddingTop: 16, fontSize: 12, textAlign: 'center', color: colours.textMuted },
});
