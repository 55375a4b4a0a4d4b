import { parseUrl } from './address';

/** The developer's own computer. The Android emulator reaches it as 10.0.2.2. */
const DEVELOPMENT_HOSTS = new Set(['localhost', '127.0.0.1', '10.0.2.2']);

/**
 * Checks an address from the service before the app shows or opens it. Returns the full URL, or null if it
 * isn't safe. A path is relative to `base`. Plain http is only allowed on `base` itself, and only on a
 * development host.
 */
export function normaliseSafeHttpsUrl(value: unknown, base: string): string | null {
  const text = typeof value === 'string' ? value.trim() : '';
  if (text.startsWith('//') || text.includes('\\') || !/^(?:\/|https?:\/\/)/i.test(text)) return null;
  const from = parseUrl(base);
  const address = from && parseUrl(text, base);
  if (!address || address.username || address.password) return null;
  const isOwnDevelopmentHost =
    from.protocol === 'http:' && DEVELOPMENT_HOSTS.has(from.hostname) && address.origin === from.origin;
  return address.protocol === 'https:' || isOwnDevelopmentHost ? address.href : null;
}

function normaliseUrlOf(origin: string, value: unknown, isPage: (path: string) => boolean): string | null {
  const address = parseUrl(normaliseSafeHttpsUrl(value, origin) ?? '');
  return address?.origin === origin && isPage(address.pathname) ? address.href : null;
}

export const normaliseSafeStravaAuthorisationUrl = (value: unknown) =>
  normaliseUrlOf('https://www.strava.com', value, (path) => path === '/oauth/authorize');

export const normaliseSafeWikipediaUrl = (value: unknown) =>
  normaliseUrlOf('https://en.wikipedia.org', value, (path) => path.startsWith('/wiki/'));
