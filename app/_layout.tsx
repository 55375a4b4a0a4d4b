import { ErrorScreen } from '@/components/shell/ErrorScreen';
import { RootLayout } from '@/components/shell/RootLayout';
import { sessionStore } from '@/lib/session/currentSession';
import { prepareApp, runApp } from '@/startUp';

export { ErrorScreen as ErrorBoundary };

export const unstable_settings = {
  /** A screen of the root stack opened by a link has the sign-in screen behind it, unless nobody needs it. */
  get anchor() {
    return sessionStore.getState().session ? undefined : 'login';
  },
  // Takes the place of the one screen that failed: the others, and the way back to them, stay.
  screenErrorBoundary: ErrorScreen,
};

prepareApp();

export default function RootRoute() {
  return <RootLayout run={runApp} />;
}
