import { createHash } from 'node:crypto';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { openDatabase } from '../core/database';
import type { Mail } from '../core/http';
import { DEMONSTRATION_ACCOUNT } from '../demonstration/content';
import { createTestService } from '../testing';

const { email, password } = DEMONSTRATION_ACCOUNT;

test('a signed-in user is known until they sign out, and only on that phone', async () => {
  const { send, signIn } = createTestService();
  const phone = await signIn();
  const tablet = await signIn();
  expect(phone.token).toMatch(/^[0-9a-f]{64}$/);
  expect((await send('GET', '/account/summary', phone)).body.profile.email).toBe(email);

  expect((await send('DELETE', '/logout', phone)).status).toBe(200);
  expect((await send('GET', '/account/summary', phone)).status).toBe(401);
  expect((await send('GET', '/account/summary', tablet)).status).toBe(200);
});

test('a session outlives the service, whose file holds neither tokens nor passwords', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'scarrowden-service-'));
  const database = join(folder, 'service.db');
  const first = createTestService({ database });
  const { token } = await first.signIn();
  first.app.close();

  const second = createTestService({ database });
  expect((await second.send('GET', '/account/summary', { token })).body.profile.email).toBe(email);
  second.app.close();

  const file = openDatabase(database);
  const kept = JSON.stringify([file.all('SELECT * FROM sessions'), file.all('SELECT * FROM users')]);
  file.close();
  rmSync(folder, { recursive: true });
  expect(kept).toContain(email);
  expect(kept).not.toContain(token);
  expect(kept).not.toContain(password);
});

test('an unknown address and a wrong password get the same answer', async () => {
  const { send } = createTestService();
  const wrong = await send('POST', '/login', { body: { email, password: 'not the password' } });
  const unknown = await send('POST', '/login', { body: { email: 'nobody@scarrowden.example', password } });
  expect(wrong).toMatchObject({ status: 401, body: { error: expect.any(String) } });
  expect(unknown).toEqual(wrong);
});

test.each([
  ['no name', { name: ' ' }, 400],
  ['no address', { email: 'fern' }, 400],
  ['a short password', { password: '11 letters.' }, 400],
  ['a long password', { password: 'x'.repeat(65) }, 400],
  ['an address that has an account', { email: email.toUpperCase() }, 409],
])('sign-up with %s is refused', async (_, change, status) => {
  const { send } = createTestService();
  const body = { name: 'Isla Fern', email: 'isla@scarrowden.example', password: 'over the hills', ...change };
  expect(await send('POST', '/register', { body })).toMatchObject({
    status,
    body: { error: expect.any(String) },
  });
});

test('an address is verified, and a forgotten password replaced, through the links in mails', async () => {
  const mails: Mail[] = [];
  const { app, send } = createTestService({ verifyEmail: true, deliverMail: (mail) => mails.push(mail) });
  const account = { name: 'Isla Fern', email: 'isla@scarrowden.example', password: 'over the hills' };
  const signIn = (change = {}) => send('POST', '/login', { body: { ...account, ...change } });

  expect((await send('POST', '/register', { body: account })).body).toEqual({
    requiresEmailVerification: true,
  });
  expect(await signIn()).toMatchObject({ status: 403, body: { code: 'EMAIL_NOT_VERIFIED' } });
  expect((await signIn({ password: 'a wrong guess' })).body.code).toBeUndefined();
  expect((await app.request(mails[0]!.link)).status).toBe(200);
  const { token } = (await signIn()).body;

  mails.length = 0;
  for (const address of [account.email, 'nobody@scarrowden.example', account.email]) {
    expect((await send('POST', '/account/forgot-password', { body: { email: address } })).status).toBe(200);
  }
  expect(mails).toMatchObject([{ to: account.email }, { to: account.email }]);
  const choose = (chosen: string, { link } = mails[0]!) =>
    app.request(link, { method: 'POST', body: new URLSearchParams({ password: chosen }) });
  expect((await choose('too short')).status).toBe(400);
  expect((await choose('round the tarn')).status).toBe(200);
  expect((await choose('a second time')).status).toBe(400);
  expect((await choose('by another link', mails[1])).status).toBe(400);
  expect((await send('GET', '/account/summary', { token })).status).toBe(401);
  expect((await signIn()).status).toBe(401);
  expect((await signIn({ password: 'round the tarn' })).status).toBe(200);
});

const VERIFIER = 'c0ffee'.padEnd(64, '0');
const CHALLENGE = createHash('sha256').update(VERIFIER).digest('base64url');

async function googleRedirect(
  app: ReturnType<typeof createTestService>['app'],
  query: string,
  answer = 'continue',
) {
  const reply = await app.request(`/api/mobile/auth/google/start?${query}`, {
    method: 'POST',
    body: new URLSearchParams({ answer }),
  });
  return reply.headers.get('Location')!;
}

test('a Google code works once, for whoever holds its verifier', async () => {
  const { app, send } = createTestService();
  const newCode = async () => {
    const address = await googleRedirect(app, `code_challenge=${CHALLENGE}`);
    expect(address).toMatch(/^scarrowdenapp:\/\/auth\/google\?code=[0-9a-f]{64}$/);
    return address.slice(-64);
  };
  const exchange = (code: string, verifier = VERIFIER) =>
    send('POST', '/auth/google/exchange', { body: { code, code_verifier: verifier } });

  const code = await newCode();
  const first = await exchange(code);
  expect(first).toMatchObject({ status: 200, body: { isNew: true, user: { name: 'Robin Practice' } } });
  expect((await send('GET', '/account/summary', first.body)).status).toBe(200);
  expect(await exchange(code)).toMatchObject({ status: 400, body: { code: 'invalid_exchange' } });

  const stolen = await newCode();
  expect((await exchange(stolen, 'f'.repeat(64))).status).toBe(400);
  expect((await exchange(stolen)).status).toBe(400);

  const again = await exchange(await newCode());
  expect(again.body).toMatchObject({ isNew: false, user: first.body.user });
});

test('the Google page sends its answer to the app or to this origin, and nowhere else', async () => {
  const { app } = createTestService();
  expect(await googleRedirect(app, `code_challenge=${CHALLENGE}`, 'cancel')).toBe(
    'scarrowdenapp://auth/google?error=access_denied',
  );
  expect(await googleRedirect(app, 'client=browser&code_challenge=short')).toBe(
    '/auth/google?error=invalid_request',
  );
  expect(await googleRedirect(app, `client=https://elsewhere.example&code_challenge=${CHALLENGE}`)).toMatch(
    /^scarrowdenapp:/,
  );
});

test('an Apple sign-in needs a sound practice token', async () => {
  const { send } = createTestService();
  const claims = {
    iss: 'https://appleid.apple.com',
    sub: '001.walker',
    nonce: 'ab'.repeat(32),
    exp: Date.now() / 1000 + 60,
    email: 'isla@privaterelay.example',
    email_verified: true,
  };
  const part = (value: unknown) => Buffer.from(JSON.stringify(value)).toString('base64url');
  const signIn = (change: object = {}, header: object = { alg: 'none' }, signature = '') =>
    send('POST', '/auth/apple', {
      body: {
        identityToken: `${part(header)}.${part({ ...claims, ...change })}.${signature}`,
        authorizationCode: 'code',
        userIdentifier: claims.sub,
        nonce: claims.nonce,
        fullName: 'Isla Fern',
      },
    });

  for (const refused of [
    signIn({ nonce: 'another' }),
    signIn({ sub: 'somebody else' }),
    signIn({ exp: Date.now() / 1000 - 60 }),
    signIn({}, { alg: 'RS256' }, 'c2lnbmVk'),
  ]) {
    expect(await refused).toMatchObject({ status: 401, body: { code: 'invalid_identity' } });
  }
  expect(await signIn({ email_verified: false })).toMatchObject({ body: { code: 'unverified_email' } });
  expect((await signIn({ email })).status).toBe(409);
  expect((await signIn()).body).toMatchObject({ isNew: true, user: { name: 'Isla Fern' } });
  expect((await signIn({ email: undefined })).body.isNew).toBe(false);
});
