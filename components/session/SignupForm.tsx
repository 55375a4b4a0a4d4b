import LockKeyhole from 'lucide-react-native/icons/lock-keyhole';
import Mail from 'lucide-react-native/icons/mail';
import User from 'lucide-react-native/icons/user';
import { useRef, useState } from 'react';
import type { TextInput } from 'react-native';
import type { AuthCapabilities } from '@/lib/session/capabilities';
import { normaliseEmail, signUpWithEmail } from '@/lib/session/emailSignIn';
import {
  EMAIL_MAX_LENGTH,
  NAME_MAX_LENGTH,
  SIGN_UP_PASSWORD_MIN_LENGTH,
  type SignUpForm,
  signUpProblem,
} from '@/lib/session/forms';
import { routeAfterSignIn } from '@/lib/session/routeAfterSignIn';
import { useFormOperation } from '@/lib/ui/useFormOperation';
import { navigation } from '@/platform/navigation';
import { FormCard } from './FormCard';
import { InputField } from './InputField';
import { LegalText } from './LegalText';
import { LoginLink } from './LoginLink';
import { ProviderButtons } from './ProviderButtons';
import { SubmitButton } from './SubmitButton';

interface Props {
  capabilities: AuthCapabilities;
  returnRoute: string | null;
  /** Called when the account exists, but its email address must be verified first. */
  onVerificationSent: (email: string) => void;
  onLogin: () => void;
}

export function SignupForm({ capabilities, returnRoute, onVerificationSent, onLogin }: Props) {
  const [form, setForm] = useState<SignUpForm>({ name: '', email: '', password: '', confirmation: '' });
  const emailField = useRef<TextInput>(null);
  const passwordField = useRef<TextInput>(null);
  const confirmationField = useRef<TextInput>(null);
  const { running, message, setMessage, run } = useFormOperation<'signup' | 'google' | 'apple'>();
  const isLocked = running !== null;

  const field = (name: keyof SignUpForm) => ({
    value: form[name],
    onChangeText: (text: string) => {
      setForm((before) => ({ ...before, [name]: text }));
      setMessage('');
    },
  });

  async function signUp(): Promise<undefined> {
    const outcome = await signUpWithEmail(form);
    if (outcome === 'unverified') onVerificationSent(normaliseEmail(form.email));
    else navigation.reset(routeAfterSignIn(returnRoute, outcome));
  }

  function handleSignup() {
    const problem = signUpProblem(form);
    if (problem) return setMessage(problem);
    void run(
      'signup',
      signUp,
      "Could not connect to Scarrowden. Make sure you're connected to the internet.",
    );
  }

  return (
    <>
      <FormCard message={message}>
        <InputField
          {...field('name')}
          kind="name"
          label="Full Name"
          Icon={User}
          placeholder="Your name"
          maxLength={NAME_MAX_LENGTH}
          returnKeyType="next"
          onSubmit={() => emailField.current?.focus()}
        />
        <InputField
          {...field('email')}
          ref={emailField}
          kind="email"
          label="Email Address"
          Icon={Mail}
          placeholder="you@example.com"
          maxLength={EMAIL_MAX_LENGTH}
          returnKeyType="next"
          onSubmit={() => passwordField.current?.focus()}
        />
        <InputField
          {...field('password')}
          ref={passwordField}
          kind="new-password"
          label="Password"
          Icon={LockKeyhole}
          placeholder={`${SIGN_UP_PASSWORD_MIN_LENGTH}+ characters`}
          returnKeyType="next"
          onSubmit={() => confirmationField.current?.focus()}
        />
        <InputField
          {...field('confirmation')}
          ref={confirmationField}
          kind="new-password"
          label="Confirm Password"
          Icon={LockKeyhole}
          placeholder="Repeat password"
          returnKeyType="done"
          onSubmit={handleSignup}
        />
        <SubmitButton
          label="Create a free account"
          isBusy={running === 'signup'}
          disabled={isLocked}
          onPress={handleSignup}
        />
      </FormCard>
      <ProviderButtons
        mode="sign-up"
        capabilities={capabilities}
        returnRoute={returnRoute}
        running={running}
        run={run}
      />
      <LoginLink onPress={onLogin} disabled={isLocked} />
      <LegalText />
    </>
  );
}
