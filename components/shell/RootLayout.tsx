import { DarkTheme, DefaultTheme, ThemeProvider, usePathname } from 'expo-router';
import { useEffect } from 'react';
import { StatusBar, useColorScheme } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { ImportProgressBar } from '@/components/imports/ImportProgressBar';
import { HeaderlessStack } from '@/components/navigation/HeaderlessStack';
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
  /** Starts what runs for as long as there are screens. Returns the function that stops it. */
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
    // Not earlier: a link or a notification opens a screen, and the router hangs if it has no stack yet.
    return run();
  }, [isReady, run]);

  if (!isReady) return null;
  return (
    <AppThemeProvider>
      <ThemeProvider value={isDark ? DarkTheme : DefaultTheme}>
        {!mapOwnsStatusBar(path) && <StatusBar barStyle="light-content" />}
        <ImportProgressBar />
        {/* A new provider, because screens below the banner no longer reach under the phone's status bar. */}
        <SafeAreaProvider>
          <HeaderlessStack
            // The tab layout puts each of its screens into a `Page` itself.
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
