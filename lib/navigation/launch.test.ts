import { expect, it } from 'vitest';
import { arrivingLinkRoute, launchRoute } from './launch';

const HILL = 'scarrowdenapp://fell/ben-nevis';
const HILL_ROUTE = '/(tabs)/fell/ben-nevis';
const REFUSED = 'scarrowdenapp://record?autoStart=1';
const CALLBACK = 'scarrowdenapp://auth/google?code=abc';

it.each([
  ['signed in', HILL, false, 'live', HILL_ROUTE],
  ['signed in', HILL, true, 'none', HILL_ROUTE],
  ['signed in', null, true, 'live', null],
  ['signed in', null, false, 'live', '/record'],
  ['signed in', null, false, 'stopped', '/record'],
  ['signed in', null, false, 'none', null],
  ['signed in', REFUSED, false, 'none', null],
  ['signed in', CALLBACK, false, 'none', null],
  ['signed out', HILL, false, 'none', '/login?returnTo=%2F%28tabs%29%2Ffell%2Fben-nevis'],
  ['signed out', 'scarrowdenapp://routes/12', false, 'none', '/login?returnTo=%2Factivity%2F12'],
  ['signed out', REFUSED, false, 'none', null],
  ['signed out', CALLBACK, false, 'none', null],
  ['signed out', null, true, 'live', null],
] as const)(
  '%s, link %s, by notification %s, recording %s: opens %s',
  async (who, link, tapped, status, route) => {
    const opened = launchRoute({
      token: who === 'signed in' ? 'token' : null,
      link,
      openedByNotification: tapped,
      recovery: async () => status,
    });
    expect(await opened).toBe(route);
  },
);

it('opens a link without waiting for the recording', async () => {
  const recovery = () => new Promise<never>(() => {});
  const opened = launchRoute({ token: 'token', link: HILL, openedByNotification: false, recovery });
  expect(await opened).toBe(HILL_ROUTE);
});

it.each([
  [HILL, HILL_ROUTE, HILL_ROUTE],
  [CALLBACK, '/auth/google?code=abc', '/auth/google?code=abc'],
  [
    'scarrowdenapp:///auth/google?error=access_denied',
    '/auth/google?error=access_denied',
    '/auth/google?error=access_denied',
  ],
  // These have the paths of the service's web site.
  ['scarrowdenapp://routes/12', '/activity/12', '/activity/12'],
  ['scarrowdenapp:///fells/ben-nevis/?from=guide', HILL_ROUTE, HILL_ROUTE],
  ['scarrowdenapp://fells/%zz', '/', null],
  [REFUSED, '/', null],
  ['https://elsewhere.example/auth/google?code=abc', '/', null],
  ['/record?autoStart=1', '/', null],
  ['scarrowdenapp:///', '/', null],
])('%s opens %s at the start and %s while the app runs', (link, atStart, later) => {
  expect(arrivingLinkRoute(link, true)).toBe(atStart);
  expect(arrivingLinkRoute(link, false)).toBe(later);
});
