import { openBrowserAsync, WebBrowserResultType } from 'expo-web-browser';
import { AppState } from 'react-native';
import type { Browser } from './browser.types';

export const browser = {
  async visit(page) {
    const { type } = await openBrowserAsync(page);
    // Android resolves as soon as the page is open. So wait until the app is active again.
    if (type !== WebBrowserResultType.OPENED) return;
    await new Promise<void>((resolve) => {
      const subscription = AppState.addEventListener('change', (state) => {
        if (state !== 'active') return;
        subscription.remove();
        resolve();
      });
    });
  },
} satisfies Browser;
