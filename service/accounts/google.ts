import { createHash } from 'node:crypto';
import { html } from 'hono/html';
import { type App, type Core, Refusal } from '../core/http';
import { asText, readBody, readForm } from '../core/input';
import { page } from '../core/page';
import { digest, newToken } from '../core/secrets';
import { type Identity, signInAs } from './identities';

/** Nobody at Google is asked: this is who you are when you press the button. */
const PRACTICE_PERSON: Identity = {
  provider: 'google',
  subject: 'practice-person',
  email: 'robin.practice@google.example',
  name: 'Robin Practice',
};

const CODE_LIFE_MS = 5 * 60_000;

/**
 * Where a sign-in returns to. The query names one of two places and never an address, so that nobody can have the
 * code sent to a place of their own.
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
    // S256 makes 43 characters of every verifier.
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
    // Gone at the first try, whatever comes of it.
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
