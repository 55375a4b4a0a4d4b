import * as SplashScreen from 'expo-splash-screen';

/** The picture shown until the first screen is drawn. */
export const splash = {
  hold: async () => void (await SplashScreen.preventAutoHideAsync()),
  hide: () => SplashScreen.hideAsync(),
};
