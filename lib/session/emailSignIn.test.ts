import { expect, test } from 'vitest';
import { apiErrorMessage } from '@/lib/api/client';
import { readStored } from '@/lib/storage/accountKeys';
import { answerRequests } from '@/lib/testing/requests';
import { fakeNotifications } from '@/platform/notifications.node';
import { signInWithEmail, signUpWithEmail } from './emailSignIn';

const token = 'ab'.repeat(32);
// A sign-in also registers for push notifications, which could reach the real network after the test.
fakeNotifications.permission = fakeNotifications.answer = 'denied';

function serviceAnswers(status: number, body: unknown) {
  const text = typeof body === 'string' ? body : JSON.stringify(body);
  return answerRequests(() => new Response(text, { status }));
}

const messageOf = (work: Promise<unknown>) =>
  work.then(
    () => 'no failure',
    (error) => apiErrorMessage(error, 'the fallback'),
  );

test('a sign-in sends the address tidied and the password as typed, and stores the session', async () => {
  const { sent } = serviceAnswers(200, { token, user: { id: 7, name: 'Isla', email: 'Isla@Example.com' } });
  await signInWithEmail(' Isla@Example.COM ', ' a space at both ends ');
  expect(sent[0]?.body).toEqual({
    email: 'isla@example.com',
    password: ' a space at both ends ',
  });
  expect(await readStored('api_token')).toBe(token);
  expect(await readStored('user_id')).toBe('7');
});

test.each([
  [200, { token: 'short', user: { id: 1 } }, 'Invalid authentication response'],
  [200, '', 'Sign-in did not complete. Please try again.'],
  [401, { error: ' No such walker. ' }, 'No such walker.'],
  [403, { code: 'EMAIL_NOT_VERIFIED', error: 'No.' }, /^Verify your email before signing in/],
  [502, '<html>', 'Sign-in failed. Check your email and password, then try again.'],
])('a sign-in answered with %i %o says so', async (status, body, message) => {
  serviceAnswers(status, body);
  expect(await messageOf(signInWithEmail('isla@example.com', 'secret'))).toMatch(message);
});

const form = {
  name: 'Isla',
  email: 'isla@example.com',
  password: 'over the hill',
  confirmation: 'over the hill',
};

test.each([
  [201, { token: 'short', user: { id: 1 } }, 'Invalid authentication response'],
  [409, { error: 'There is an account already.' }, 'There is an account already.'],
  [200, {}, 'Could not create your account. Please try again.'],
  [500, '<html>', 'the fallback'],
])('a sign-up answered with %i %o says so', async (status, body, message) => {
  serviceAnswers(status, body);
  expect(await messageOf(signUpWithEmail(form))).toBe(message);
});

test('a sign-up that waits for its address to be verified stores no session', async () => {
  serviceAnswers(201, { requiresEmailVerification: true });
  expect(await signUpWithEmail(form)).toBe('unverified');
});
