import { DarkTheme, DefaultTheme, Stack, ThemeProvider } from 'expo-router';
import { useEffect } from 'react';
import { StatusBar, useColorScheme } from 'react-native';
import { AppThemeProvider } from '@/components/ui/AppTheme';
import { useAppFonts } from '@/platform/fonts';
import { splash } from '@/platform/splash';
import { runApp } from './startUp';

const SCREENS = ['login', 'signup', 'auth/google', '+not-found', '(tabs)', 'record', 'activity'];

/** The outermost screen: every other one is drawn inside it. */
export function RootLayout() {
  const isReady = useAppFonts();
  const isDark = useColorScheme() === 'dark';
  useEffect(runApp, []);
  useEffect(() => {
    if (isReady) splash.hide().catch(() => {});
  }, [isReady]);

  if (!isReady) return null;
  return (
    <AppThemeProvider>
      <ThemeProvider value={isDark ? DarkTheme : DefaultTheme}>
        <StatusBar barStyle="light-content" backgroundColor="#111111" />
        <Stack screenOptions={{ headerShown: false, contentStyle: { backgroundColor: '#111111' } }}>
          {SCREENS.map((name) => (
            <Stack.Screen key={name} name={name} />
          ))}
        </Stack>
      </ThemeProvider>
    </AppThemeProvider>
  );
}
