import { parseUrl } from './address';

/** This computer under its own names, and as the Android emulator reaches it. */
const DEVELOPMENT_HOSTS = new Set(['localhost', '127.0.0.1', '10.0.2.2']);

/**
 * An address from the service in a form that the app may show or open, or null. A path belongs to the base. Plain
 * http counts only on a development host that is the base itself.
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
