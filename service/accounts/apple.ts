import { type App, type Core, Refusal } from '../core/http';
import { asText, type Fields, isFields, readBody } from '../core/input';
import { signInAs } from './identities';

const ISSUER = 'https://appleid.apple.com';

const decode = (part: string): Fields => {
  const value: unknown = JSON.parse(Buffer.from(part, 'base64url').toString());
  if (!isFields(value)) throw new Error('Not an object');
  return value;
};

/**
 * Reads the claims of a practice identity token. The token has the form of Apple's, but its algorithm is
 * "none" and it has no signature. The practice service can't fetch Apple's keys, so it must not accept a real
 * token that it can't verify.
 */
function readClaims(token: unknown): Fields | null {
  const [header = '', claims = '', signature] = asText(token).split('.');
  try {
    return decode(header).alg === 'none' && signature === '' ? decode(claims) : null;
  } catch {
    return null;
  }
}

export function registerApple(app: App, { database }: Core) {
  app.post('/api/mobile/auth/apple', async (context) => {
    const { identityToken, authorizationCode, userIdentifier, nonce, fullName } = await readBody(context);
    const claims = readClaims(identityToken);
    if (
      claims?.iss !== ISSUER ||
      typeof claims.sub !== 'string' ||
      !claims.sub ||
      claims.sub !== userIdentifier ||
      !nonce ||
      claims.nonce !== nonce ||
      !(Number(claims.exp) * 1000 > Date.now()) ||
      !authorizationCode
    ) {
      throw new Refusal(401, 'That Apple sign-in expired. Please start again.', 'invalid_identity');
    }
    const { email, email_verified: isVerified } = claims;
    const name = typeof fullName === 'string' ? fullName.trim().slice(0, 50) : '';
    return context.json(
      signInAs(database, {
        provider: 'apple',
        subject: claims.sub,
        email: typeof email === 'string' && isVerified === true ? email.toLowerCase() : undefined,
        name: name || 'Walker',
      }),
    );
  });
}
