import type { Page } from 'playwright-core';
import { describe, expect, test } from 'vitest';
import type { Mail } from '../../service/core/http';
import { testApp } from './support/app';
import { enlargeText, findCutOffTexts } from './support/look';
import { button, field } from './support/screen';

const app = testApp();

const feedTab = (page: Page) => page.getByRole('tab', { name: 'Feed tab' });

async function signIn(page: Page, { email, password }: { email: string; password: string }) {
  await field(page, 'Email Address').fill(email);
  await field(page, 'Password').fill(password);
  await button(page, 'Sign in').click();
}

async function fillSignUp(page: Page, email: string, password = 'over the hills') {
  await field(page, 'Full Name').fill('Isla Fern');
  await field(page, 'Email Address').fill(email);
  await field(page, 'Password').fill(password);
  await field(page, 'Confirm Password').fill(password);
  await button(page, 'Create a free account').click();
}

test('a new walker signs up from the sign-in screen and is still signed in after a reload', async () => {
  const page = await app.phone();
  await page.goto('/');
  await page.getByRole('link', { name: 'Create a free account' }).press('Enter');
  await fillSignUp(page, 'isla@scarrowden.example', 'too short');
  await page.getByText('Use at least 12 characters.').waitFor();
  await fillSignUp(page, 'isla@scarrowden.example');
  await feedTab(page).waitFor();
  await page.reload();
  await feedTab(page).waitFor();
});

test('the first sign-in ends with the tour and My Trails, the next one on the feed', async () => {
  const walker = await app.register();
  const page = await app.phone();
  await page.goto('/login');
  await signIn(page, { ...walker, password: 'another password' });
  await page.getByText('That email and password do not match.').waitFor();
  await signIn(page, walker);

  await page.getByText('Step 1 of 5').waitFor();
  // Two quick taps move on by one step only, even after a wait.
  await button(page, 'Next').dblclick();
  await page.waitForTimeout(500);
  await page.getByText('Step 2 of 5').waitFor();
  await button(page, 'Go to step 3').click();
  await page.getByText('Record live').waitFor();
  await button(page, 'Close tour').click();
  await page.waitForURL('/mytrails');

  await page.evaluate(() => localStorage.removeItem('scarrowden:api_token'));
  await page.goto('/login');
  await signIn(page, walker);
  await page.waitForURL('/');
  await feedTab(page).waitFor();
});

test('whoever looks at the sign-up while a slow sign-in runs is not left there', async () => {
  const walker = await app.register();
  const page = await app.phone();
  await page.route('**/api/mobile/login', async (route) => {
    await button(page, 'Create a free account').waitFor();
    await route.continue();
  });
  await page.goto('/login');
  await signIn(page, walker);
  await page.getByRole('link', { name: 'Create a free account' }).click();
  await page.getByText('Step 1 of 5').waitFor();
  await page.waitForURL('/');
});

test('a link opened while signed out leads on to its screen after the sign-in', async () => {
  const walker = await app.register();
  const page = await app.phone();
  // The activity may be visible to some people only, so the app offers to sign in.
  await page.goto('/activity/999');
  await button(page, 'Sign in to continue').click();
  await page.waitForURL('/login?returnTo=%2Factivity%2F999');
  // Visitors can see a shared walk, but not its walker's profile. Back leads to the walk again.
  await page.goto('/activity/1');
  await button(page, "View Rowan Airey's profile").click();
  await page.getByText('Sign in to continue.').waitFor();
  await page.goBack();
  await page.waitForURL('/activity/1');
  const otherTab = await page.context().newPage();
  await otherTab.goto('/fell/ben-nevis');
  await otherTab.getByText('Sign in to continue.').waitFor();
  // Shared links have the addresses of the service's website.
  await page.goto('/guides/hill-skills/mountain-forecast');
  await page.getByText('Sign in to continue.').waitFor();
  await signIn(page, walker);
  await button(page, 'Skip tour').click();
  await page.getByRole('heading', { name: 'How to read a mountain forecast' }).waitFor();
  await otherTab.waitForURL('/fell/ben-nevis');
  await page.goto('/routes/999');
  await page.waitForURL('/activity/999');
});

test('a link opened while signed in opens at once, and leads back to where it belongs', async () => {
  const page = await app.phone({ signedInAs: await app.register() });
  await page.goto('/fell/ben-nevis');
  await feedTab(page).waitFor();
  expect(new URL(page.url()).pathname).toBe('/fell/ben-nevis');
  // The sign-in screen is skipped, because the user is already signed in.
  await page.goto('/login?returnTo=%2F(tabs)%2Fweather');
  await page.waitForURL('/weather');
  await page.goto('/activity/999/photos');
  await button(page, 'Back').click();
  await page.waitForURL('/activity/999');
});

test('a session that has ended elsewhere leads to the sign-in screen', async () => {
  const walker = await app.register();
  const page = await app.phone({ signedInAs: walker });
  const headers = { Authorization: `Bearer ${walker.token}` };
  await fetch(`${app.origin}/api/mobile/logout`, { method: 'DELETE', headers });
  await page.goto('/map');
  await page.getByText('Your session has expired.').waitFor();
  await signIn(page, walker);
  await page.waitForURL('/');
  await feedTab(page).waitFor();
});

test('Google signs a walker in, and a change of mind is no failure of the app', async () => {
  const page = await app.phone();
  await page.goto('/login');
  const openGoogle = async () => {
    const [google] = await Promise.all([
      page.waitForEvent('popup'),
      button(page, 'Continue with Google').click(),
    ]);
    return google;
  };
  await button(await openGoogle(), 'Cancel').click();
  await page.getByText('Google sign-in was cancelled.').waitFor();
  await (await openGoogle()).getByRole('button', { name: 'Continue as' }).click();
  await feedTab(page).waitFor();
});

test('no connection and a service in trouble are said, and the next try works', async () => {
  const walker = await app.register();
  const page = await app.phone();
  await page.goto('/login');
  await button(page, 'Continue with Google').waitFor();
  await page.context().setOffline(true);
  await signIn(page, walker);
  await page.getByText('Could not connect to Scarrowden. Check your connection and try again.').waitFor();
  await page.context().setOffline(false);
  await page.route('**/api/mobile/login', (route) => route.fulfill({ status: 500, body: '<h1>Oh no</h1>' }), {
    times: 1,
  });
  await button(page, 'Sign in').click();
  await page.getByText('Sign-in failed. Check your email and password, then try again.').waitFor();
  await button(page, 'Sign in').click();
  await page.getByText('Step 1 of 5').waitFor();
});

test('sign-up says when the service can’t be asked or takes nobody', async () => {
  const page = await app.phone();
  const capabilities = '**/auth/capabilities';
  await page.route(capabilities, (route) => route.abort(), { times: 1 });
  await page.goto('/signup');
  await page.getByText('Sign-up check failed').waitFor();
  await page.route(capabilities, (route) => route.fulfill({ json: { publicRegistration: false } }), {
    times: 1,
  });
  await button(page, 'Try sign-up check again').click();
  await page.getByText('Account creation is temporarily unavailable').waitFor();
  await button(page, 'Check account creation again').click();
  await field(page, 'Full Name').waitFor();
});

test('large text is not cut off', async () => {
  const page = await app.phone();
  const screens = [
    ['/login?returnTo=%2F(tabs)%2Fweather', 'Continue with Google'],
    ['/signup', 'Continue with Google'],
    ['/auth/google?error=access_denied', 'Google sign-in was cancelled.'],
  ] as const;
  for (const [path, text] of screens) {
    await page.goto(path);
    await page.getByText(text).waitFor();
    await enlargeText(page);
    expect(await findCutOffTexts(page), path).toEqual([]);
  }
});

describe('with addresses to verify', () => {
  const mails: Mail[] = [];
  const app = testApp({ verifyEmail: true, deliverMail: (mail) => void mails.push(mail) });

  test('the mailed links open the account, and choose a new password', async () => {
    const email = 'nell@scarrowden.example';
    const page = await app.phone();
    await page.goto('/signup');
    await fillSignUp(page, email);
    await page.getByText(`We sent a private verification link to ${email}.`).waitFor();
    await button(page, 'Return to sign in').click();
    await signIn(page, { email, password: 'over the hills' });
    await page.getByText('Verify your email before signing in.').waitFor();

    await button(page, 'Forgot password?').click();
    await page.getByText('✓ If that email exists, a reset link has been sent.').waitFor();
    const mail = mails.at(-1)!;
    expect(mail).toMatchObject({ to: email, subject: 'Choose a new password' });
    await page.goto(mail.link);
    await page.getByLabel('New password').fill('round the tarn');
    await page.getByRole('button').click();
    await page.getByText('Your password has been changed').waitFor();
    await page.goto('/login');
    await signIn(page, { email, password: 'round the tarn' });
    await page.getByText('Step 1 of 5').waitFor();
  });
});
