import { GoogleLogo } from './GoogleLogo';
import { OAuthButton } from './OAuthButton';
import { AUTH_SCREEN_PALETTE as colours } from './palette';

interface Props {
  /** Undefined while the service is being asked. */
  isAvailable: boolean | undefined;
  loading: boolean;
  disabled: boolean;
  onPress: () => void;
  unavailableLabel?: string;
}

export function GoogleSignInButton({ isAvailable, disabled, ...props }: Props) {
  const { unavailableLabel = 'Google sign-in unavailable', ...button } = props;
  const labels = {
    checking: {
      label: 'Checking Google sign-in…',
      accessibilityLabel: 'Checking Google sign-in availability',
    },
    open: { label: 'Continue with Google' },
    closed: { label: unavailableLabel },
  };
  return (
    <OAuthButton
      {...button}
      {...labels[isAvailable === undefined ? 'checking' : isAvailable ? 'open' : 'closed']}
      disabled={disabled || !isAvailable}
      icon={<GoogleLogo />}
      colour={isAvailable ? colours.google : colours.textSub}
      dim={colours.googleDim}
      border={colours.googleBorder}
    />
  );
}
