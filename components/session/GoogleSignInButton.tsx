import { GoogleLogo } from './GoogleLogo';
import { OAuthButton } from './OAuthButton';
import { AUTH_SCREEN_PALETTE as colours } from './palette';

interface Props {
  mode: 'sign-in' | 'sign-up';
  /** Undefined while the service is being asked. */
  isAvailable: boolean | undefined;
  loading: boolean;
  disabled: boolean;
  onPress: () => void;
}

export function GoogleSignInButton({ mode, isAvailable, disabled, ...button }: Props) {
  const isChecking = isAvailable === undefined;
  const label = isAvailable ? 'Continue with Google' : `Google ${mode} unavailable`;
  return (
    <OAuthButton
      {...button}
      label={isChecking ? 'Checking Google sign-in…' : label}
      spoken={isChecking ? 'Checking Google sign-in availability' : undefined}
      disabled={disabled || !isAvailable}
      icon={<GoogleLogo />}
      iconColor={isAvailable ? colours.google : colours.textSub}
      dim={colours.googleDim}
      border={colours.googleBorder}
    />
  );
}
