import { parseUrl, WEB_BASE_URL } from '@/lib/api/address';
import { build, IS_PUBLIC_ANDROID_STORE_BUILD } from '@/platform/build';
import type { BuildInfo } from '@/platform/build.types';

const { system }: BuildInfo = build;

type Distribution = 'store' | 'internal';

export const distribution: Distribution = IS_PUBLIC_ANDROID_STORE_BUILD ? 'store' : 'internal';

/** An Android app from our website gets its updates there too. Stores and browsers update by themselves. */
export const installsPackages = system === 'android' && distribution === 'internal';

const PACKAGE_PATH = '/scarrowden.apk';
const PLAY_STORE_HOST = 'play.google.com';
const PLAY_STORE_PATH = '/store/apps/details';
const APP_STORE_HOST = 'apps.apple.com';

const DEFAULT_ADDRESSES: Record<Distribution, string> = {
  internal: WEB_BASE_URL + PACKAGE_PATH,
  store: `https://${PLAY_STORE_HOST}${PLAY_STORE_PATH}?id=${build.applicationId}`,
};

const isOwnPackage = ({ hostname, pathname, search, hash }: URL) =>
  hostname === parseUrl(WEB_BASE_URL)?.hostname && pathname === PACKAGE_PATH && !search && !hash;

const isPlayStoreListing = ({ hostname, pathname, searchParams }: URL) =>
  hostname === PLAY_STORE_HOST &&
  pathname === PLAY_STORE_PATH &&
  searchParams.get('id') === build.applicationId;

const isAppStorePage = ({ hostname, pathname }: URL) =>
  hostname === APP_STORE_HOST && /\/app\/(?:[^/]+\/)?id\d+\/?$/.test(pathname);

/** Returns the address if this kind of build may get its update there, otherwise null. */
export function trustedNativeUpdateUrl(
  url: unknown,
  platform: BuildInfo['system'],
  from: Distribution,
): string | null {
  const address = typeof url === 'string' ? parseUrl(url.trim()) : null;
  if (address?.protocol !== 'https:' || address.username || address.password || address.port) {
    return null;
  }
  const isTrusted =
    (platform === 'android' && from === 'internal' && isOwnPackage(address)) ||
    (platform === 'android' && from === 'store' && isPlayStoreListing(address)) ||
    (platform === 'ios' && from === 'store' && isAppStorePage(address));
  return isTrusted ? address.href : null;
}

/** Where this build gets its next version. Null if `named`, the address from the service, isn't trusted. */
export function updateAddress(named: unknown): string | null {
  // In a browser, opening the page again is the update.
  if (system === 'web') return `${WEB_BASE_URL}/`;
  return trustedNativeUpdateUrl(named ?? DEFAULT_ADDRESSES[distribution], system, distribution);
}
