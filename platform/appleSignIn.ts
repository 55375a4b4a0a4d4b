import * as Apple from 'expo-apple-authentication';
import type { AppleSignIn } from './appleSignIn.types';

const { FULL_NAME, EMAIL } = Apple.AppleAuthenticationScope;

export const appleSignIn = {
  isAvailable: () => Apple.isAvailableAsync(),
  async ask(nonce) {
    try {
      const credential = await Apple.signInAsync({ requestedScopes: [FULL_NAME, EMAIL], nonce });
      const { identityToken, authorizationCode, user, fullName } = credential;
      return {
        identityToken,
        authorizationCode,
        userIdentifier: user,
        fullName: fullName && Apple.formatFullName(fullName),
      };
    } catch (error) {
      if ((error as { code?: unknown }).code === 'ERR_REQUEST_CANCELED') return null;
      throw error;
    }
  },
} satisfies AppleSignIn;
