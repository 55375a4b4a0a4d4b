import { DarkTheme, DefaultTheme, ThemeProvider, usePathname } from 'expo-router';
import { useEffect } from 'react';
import { StatusBar, useColorScheme } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { ImportProgressBar } from '@/components/imports/ImportProgressBar';
import { PlainStack } from '@/components/navigation/PlainStack';
import { AppThemeProvider } from '@/components/ui/AppTheme';
import { Page } from '@/components/ui/Page';
import { UpdateGate } from '@/components/updates/UpdateGate';
import { mapOwnsStatusBar } from '@/lib/mapScreen/statusBar';
import { useSession } from '@/lib/session/useSession';
import { useAppFonts } from '@/platform/fonts';
import { useNavigationRoot } from '@/platform/navigation';
import { splash } from '@/platform/splash';

const SIGN_IN_SCREENS = ['login', 'signup', 'auth/google'];

interface Props {
  /** What goes on for as long as there are screens. Returns the operation that ends it. */
  run: () => () => void;
}

/** The outermost screen: every other one is drawn inside it. */
export function RootLayout({ run }: Props) {
  const isReady = useAppFonts();
  const isDark = useColorScheme() === 'dark';
  const path = usePathname();
  useNavigationRoot(useSession() != null, SIGN_IN_SCREENS);
  useEffect(() => {
    if (!isReady) return;
    splash.hide().catch(() => {});
    // Not before: a link or a notification opens a screen, and the router hangs when there is no stack for it yet.
    return run();
  }, [isReady, run]);

  if (!isReady) return null;
  return (
    <AppThemeProvider>
      <ThemeProvider value={isDark ? DarkTheme : DefaultTheme}>
        {!mapOwnsStatusBar(path) && <StatusBar barStyle="light-content" />}
        <ImportProgressBar />
        {/* Below a banner the screens no longer reach under the phone's status bar. */}
        <SafeAreaProvider>
          <PlainStack
            // The tabs hold pages of their own.
            screenLayout={({ route, children }) =>
              route.name === '(tabs)' ? children : <Page>{children}</Page>
            }
          />
        </SafeAreaProvider>
        <UpdateGate />
      </ThemeProvider>
    </AppThemeProvider>
  );
}
