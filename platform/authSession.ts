import { openAuthSessionAsync } from 'expo-web-browser';
import type { AuthSessions } from './authSession.types';

const RETURN_ADDRESS = 'scarrowdenapp://auth/google';

let isOpen = false;

export const authSession = {
  async open(page) {
    isOpen = true;
    try {
      const result = await openAuthSessionAsync(page, RETURN_ADDRESS);
      return result.type === 'success' ? result.url : null;
    } finally {
      isOpen = false;
    }
  },
  // The open session hears the phone's links itself.
  passOn: async (address) => isOpen && address.startsWith(RETURN_ADDRESS),
} satisfies AuthSessions;
