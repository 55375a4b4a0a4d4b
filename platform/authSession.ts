import { openAuthSessionAsync } from 'expo-web-browser';
import { GOOGLE_REDIRECT_URI } from './authSession.address';
import type { AuthSessions } from './authSession.types';

let isOpen = false;

export const authSession = {
  async open(page) {
    isOpen = true;
    try {
      const result = await openAuthSessionAsync(page, GOOGLE_REDIRECT_URI);
      return result.type === 'success' ? result.url : null;
    } finally {
      isOpen = false;
    }
  },
  // The open session receives this link by itself, so the app must ignore it.
  passOn: async (address) => isOpen && address.startsWith(GOOGLE_REDIRECT_URI),
} satisfies AuthSessions;
