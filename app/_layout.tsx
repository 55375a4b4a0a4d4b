import { ErrorScreen } from '@/components/shell/ErrorScreen';
import { RootLayout } from '@/components/shell/RootLayout';
import { sessionStore } from '@/lib/session/currentSession';
import { prepareApp, runApp } from '@/startUp';

export { ErrorScreen as ErrorBoundary };

export const unstable_settings = {
  /** If a link opens a root screen while nobody is signed in, the sign-in screen lies behind it. */
  get anchor() {
    return sessionStore.getState().session ? undefined : 'login';
  },
  // Replaces only the screen that failed. The other screens stay open, and Back still leads to them.
  screenErrorBoundary: ErrorScreen,
};

prepareApp();

export default function RootRoute() {
  return <RootLayout run={runApp} />;
}
