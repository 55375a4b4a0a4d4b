import { createHash } from 'node:crypto';
import { html } from 'hono/html';
import { type App, type Core, Refusal } from '../core/http';
import { asText, readBody, readForm } from '../core/input';
import { page } from '../core/page';
import { digest, newToken } from '../core/secrets';
import { type Identity, signInAs } from './identities';

/** The practice page signs everybody in as this person. Google is never asked. */
const PRACTICE_PERSON: Identity = {
  provider: 'google',
  subject: 'practice-person',
  email: 'robin.practice@google.example',
  name: 'Robin Practice',
};

const CODE_LIFE_MS = 5 * 60_000;

/**
 * Where the browser goes after signing in. The query only chooses between two fixed addresses, so nobody can
 * have the code sent to an address of their own.
 */
const returnAddress = (client: string | undefined) =>
  client === 'browser' ? '/auth/google' : 'scarrowdenapp://auth/google';

export function registerGoogle(app: App, { database }: Core) {
  const start = '/api/mobile/auth/google/start';

  app.get(start, (context) =>
    context.html(
      page(
        'Practice Google sign-in',
        html`<p>This page stands in for Google's. Nothing leaves this computer.</p>
          <form method="post">
            <button class="main" name="answer" value="continue">Continue as ${PRACTICE_PERSON.name}</button>
            <button name="answer" value="cancel">Cancel</button>
          </form>`,
      ),
    ),
  );

  app.post(start, async (context) => {
    const { code_challenge: challenge = '', client } = context.req.query();
    const { answer } = await readForm(context);
    const back = (result: Record<string, string>) =>
      context.redirect(`${returnAddress(client)}?${new URLSearchParams(result)}`, 303);
    if (answer !== 'continue') return back({ error: 'access_denied' });
    // An S256 challenge always has 43 characters.
    if (!/^[\w-]{43}$/.test(challenge)) return back({ error: 'invalid_request' });
    const code = newToken();
    database.insert('google_codes', {
      code_digest: digest(code),
      challenge,
      expires_at: Date.now() + CODE_LIFE_MS,
    });
    return back({ code });
  });

  app.post('/api/mobile/auth/google/exchange', async (context) => {
    const { code, code_verifier: verifier } = await readBody(context);
    // A code works once. It is deleted even when the verifier turns out to be wrong.
    const kept = database.first<{ challenge: string; expires_at: number }>(
      'DELETE FROM google_codes WHERE code_digest = ? RETURNING challenge, expires_at',
      digest(asText(code)),
    );
    const challenge = createHash('sha256').update(asText(verifier)).digest('base64url');
    if (!kept || kept.expires_at < Date.now() || kept.challenge !== challenge) {
      throw new Refusal(400, 'That Google sign-in expired. Please start again.', 'invalid_exchange');
    }
    return context.json(signInAs(database, PRACTICE_PERSON));
  });
}
