import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';
import { openSignIn } from '@/lib/navigation/signIn';
import { loadAuthCapabilities } from '@/lib/session/capabilities';
import { useLoad } from '@/lib/ui/useLoad';
import { AuthPage } from './AuthPage';
import { LoginLink } from './LoginLink';
import { NoticeCard } from './NoticeCard';
import { AUTH_SCREEN_PALETTE as colours } from './palette';
import { SessionLoading } from './SessionLoading';
import { SignupForm } from './SignupForm';
import { useRedirectIfSignedIn } from './useRedirectIfSignedIn';

interface Props {
  /** The route to open after the sign-up: where the user was going when the app asked them to sign in. */
  returnRoute: string | null;
}

export function SignupScreen({ returnRoute }: Props) {
  const isChecking = useRedirectIfSignedIn(returnRoute);
  if (isChecking) return <SessionLoading />;
  return (
    <AuthPage topSpace={36}>
      <View style={styles.header}>
        <Text role="heading" style={styles.title}>
          Join the <Text style={[styles.title, styles.trail]}>Trail</Text>
        </Text>
        <Text style={styles.subtitle}>Start logging your fells today</Text>
      </View>
      <Signup returnRoute={returnRoute} />
    </AuthPage>
  );
}

/** The form, or the reason why there is none. */
function Signup({ returnRoute }: Props) {
  const [unverifiedEmail, setUnverifiedEmail] = useState('');
  const { value: capabilities, error, isLoading, reload } = useLoad('capabilities', loadAuthCapabilities);
  const openLogin = () => openSignIn(returnRoute);

  if (unverifiedEmail) {
    return (
      <NoticeCard
        isSuccess
        title="Check your email"
        text={`We sent a private verification link to ${unverifiedEmail}. Verify the account, then return here to sign in.`}
        button="Return to sign in"
        onPress={openLogin}
      />
    );
  }
  if (isLoading) {
    return (
      <View style={styles.checking}>
        <Spinner size="large" showsLabel label="Checking sign-up availability…" />
      </View>
    );
  }
  if (error || !capabilities) {
    return (
      <NoticeCard
        title="Sign-up check failed"
        text="Scarrowden could not check sign-up availability. Check your connection and try again."
        button="Try again"
        spoken="Try sign-up check again"
        onPress={reload}
      />
    );
  }
  if (!capabilities.publicRegistration) {
    return (
      <>
        <NoticeCard
          title="Account creation is temporarily unavailable"
          text="New Scarrowden registrations are temporarily paused. Existing members can still sign in."
          button="Try again"
          spoken="Check account creation again"
          onPress={reload}
        />
        <LoginLink onPress={openLogin} />
      </>
    );
  }
  return (
    <SignupForm
      capabilities={capabilities}
      returnRoute={returnRoute}
      onVerificationSent={setUnverifiedEmail}
      onLogin={openLogin}
    />
  );
}

const styles = StyleSheet.create({
  header: { gap: 2, marginTop: 18, marginBottom: 20 },
  title: { fontSize: 28, fontWeight: '800', letterSpacing: -0.5, textAlign: 'center', color: colours.text },
  trail: { color: colours.green },
  subtitle: { fontSize: 15, lineHeight: 22, textAlign: 'center', color: colours.textSub },
  checking: { paddingVertical: 48 },
});
