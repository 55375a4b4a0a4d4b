import CircleAlert from 'lucide-react-native/icons/circle-alert';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import { Banner } from './Banner';
import { AUTH_SCREEN_PALETTE as colours } from './palette';

/** Good news begins with a tick; anything else is an error. */
export function MessageBanner({ message }: { message: string }) {
  return message.startsWith('✓') ? (
    <Banner
      role="status"
      icon={CircleCheck}
      text={message}
      colour={colours.success}
      fill={colours.successDim}
      border={colours.successBorder}
    />
  ) : (
    <Banner
      role="alert"
      icon={CircleAlert}
      text={message}
      colour={colours.error}
      fill={colours.errorDim}
      border={colours.errorBorder}
    />
  );
}
