import type { Browser } from './browser.types';

export const browser = {
  visit: (page) =>
    new Promise((resolve) => {
      window.open(page, '_blank', 'noreferrer');
      window.addEventListener('focus', () => resolve(), { once: true });
    }),
} satisfies Browser;
