import { DarkTheme, DefaultTheme, ThemeProvider } from 'expo-router';
import { useEffect } from 'react';
import { StatusBar, useColorScheme } from 'react-native';
import { AppThemeProvider } from '@/components/ui/AppTheme';
import { CHARCOAL } from '@/lib/ui/theme';
import { useAppFonts } from '@/platform/fonts';
import { splash } from '@/platform/splash';
import { PlainStack } from './PlainStack';
import { runApp } from './startUp';

/** The outermost screen: every other one is drawn inside it. */
export function RootLayout() {
  const isReady = useAppFonts();
  const isDark = useColorScheme() === 'dark';
  useEffect(() => {
    if (!isReady) return;
    splash.hide().catch(() => {});
    // Not before: a link or a notification opens a screen, and the router hangs when there is no stack for it yet.
    return runApp();
  }, [isReady]);

  if (!isReady) return null;
  return (
    <AppThemeProvider>
      <ThemeProvider value={isDark ? DarkTheme : DefaultTheme}>
        <StatusBar barStyle="light-content" backgroundColor={CHARCOAL} />
        <PlainStack />
      </ThemeProvider>
    </AppThemeProvider>
  );
}
