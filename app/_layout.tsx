import { ErrorScreen } from '@/components/navigation/ErrorScreen';
import { prepareApp } from '@/components/navigation/startUp';

export { RootLayout as default } from '@/components/navigation/RootLayout';
export { ErrorScreen as ErrorBoundary };

export const unstable_settings = {
  // A screen of the root stack opened by a link has the sign-in screen behind it.
  anchor: 'login',
  // Takes the place of the one screen that failed: the others, and the way back to them, stay.
  screenErrorBoundary: ErrorScreen,
};

prepareApp();
