import ArrowRight from 'lucide-react-native/icons/arrow-right';
import CircleAlert from 'lucide-react-native/icons/circle-alert';
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { FullScreenNotice } from '@/components/ui/FullScreenNotice';
import { Press } from '@/components/ui/Press';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';
import { TopoBackground } from '@/components/ui/TopoBackground';
import { openSignIn } from '@/lib/navigation/signIn';
import {
  clearGoogleAuthAttempt,
  finishGoogleAuthCode,
  googleAuthFailureMessage,
  googleErrorMessage,
  passOnGoogleAnswer,
} from '@/lib/session/google';
import { navigation } from '@/platform/navigation';
import { AUTH_SCREEN_PALETTE as colours } from './palette';

// The parameters of the link can arrive a little later than the screen opens.
const PARAMETERS_LIMIT_MS = 6000;

interface Props {
  code: string;
  error: string;
}

/** Opened by the link with Google's answer. Finishes the sign-in that another screen has started. */
export function GoogleAuthCallbackScreen({ code, error }: Props) {
  const [failure, setFailure] = useState('');
  const isHandled = useRef(false);

  useEffect(() => {
    if (isHandled.current) return;
    if (code || error) {
      isHandled.current = true;
      void finishGoogleAuth(code, error).then(setFailure);
      return;
    }
    const timer = setTimeout(() => {
      isHandled.current = true;
      setFailure('Scarrowden did not receive a complete Google sign-in. Please try again.');
    }, PARAMETERS_LIMIT_MS);
    return () => clearTimeout(timer);
  }, [code, error]);

  if (!failure) {
    return (
      <FullScreenNotice
        backdrop={<TopoBackground />}
        icon={<Spinner isIcon size="large" />}
        title="Finishing Google sign-in…"
        message="Keep Scarrowden open for a moment."
      />
    );
  }
  return (
    <FullScreenNotice
      backdrop={<TopoBackground />}
      cardBorder="rgba(239,68,68,0.3)"
      icon={
        <View style={styles.disc}>
          <CircleAlert size={28} color={colours.error} />
        </View>
      }
      title="Google sign-in unavailable"
      message={failure}
    >
      <Button
        label="Use email sign-in"
        spoken="Return to sign in"
        end={<ArrowRight size={18} color="#ffffff" />}
        onPress={() => openSignIn()}
      />
      <Press role="link" onPress={() => navigation.backTo('/signup')} style={styles.plain}>
        <Text style={styles.plainLabel}>Create a free account with email</Text>
      </Press>
    </FullScreenNotice>
  );
}

/** Opens the next screen, or resolves to an error message. */
async function finishGoogleAuth(code: string, error: string): Promise<string> {
  // In a browser, the window that started the sign-in goes on with it, and this one closes.
  if (await passOnGoogleAnswer({ code, error })) return '';
  if (error) {
    await clearGoogleAuthAttempt();
    return googleErrorMessage(error);
  }
  try {
    const { returnTo } = await finishGoogleAuthCode(code);
    navigation.reset(returnTo);
    return '';
  } catch (failure) {
    await clearGoogleAuthAttempt();
    return googleAuthFailureMessage(failure);
  }
}

const styles = StyleSheet.create({
  disc: {
    width: 60,
    height: 60,
    borderRadius: 30,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(239,68,68,0.1)',
  },
  plain: { minHeight: 44, justifyContent: 'center', paddingHorizontal: 12 },
  plainLabel: { fontSize: 15, fontWeight: '600', textAlign: 'center', color: colours.textSub },
});
