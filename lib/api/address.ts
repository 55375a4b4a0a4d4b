import { build } from '@/platform/build';

/** The service's origin: web pages, pictures and the web API under "/api/". */
export const WEB_BASE_URL = build.serviceOrigin;

/** The full URL for a path of the web API. */
export const webApi = (path: string) => `${WEB_BASE_URL}/api${path}`;

export const API_URL = `${WEB_BASE_URL}/api/mobile`;

export function resolveUrl(path: string): string {
  if (/^https?:\/\//i.test(path)) return path;
  return API_URL + (path.startsWith('/') ? path : `/${path}`);
}

export function parseUrl(address: string, base?: string): URL | null {
  try {
    return new URL(address, base);
  } catch {
    return null;
  }
}

const withoutWww = (hostname: string) => hostname.replace(/^www\./, '');

/** True for the service's own host, with or without "www.". */
export const isServiceHost = (hostname: string): boolean =>
  withoutWww(hostname) === withoutWww(parseUrl(WEB_BASE_URL)?.hostname ?? '');
