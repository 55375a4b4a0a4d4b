import { parseUrl, WEB_ORIGIN } from '@/lib/api/address';
import { build, IS_PUBLIC_ANDROID_STORE_BUILD } from '@/platform/build';
import type { BuildInfo } from '@/platform/build.types';

const { system }: BuildInfo = build;

type Distribution = 'store' | 'internal';

export const distribution: Distribution = IS_PUBLIC_ANDROID_STORE_BUILD ? 'store' : 'internal';

/** A phone that got the app from us gets its updates from us too; stores and browsers see to theirs themselves. */
export const installsPackages = system === 'android' && distribution === 'internal';

const PACKAGE_PATH = '/scarrowden.apk';
const PLAY_STORE_HOST = 'play.google.com';
const PLAY_STORE_PATH = '/store/apps/details';
const APP_STORE_HOST = 'apps.apple.com';

const DEFAULT_ADDRESSES: Record<Distribution, string> = {
  internal: WEB_ORIGIN + PACKAGE_PATH,
  store: `https://${PLAY_STORE_HOST}${PLAY_STORE_PATH}?id=${build.applicationId}`,
};

const isOwnPackage = ({ hostname, pathname, search, hash }: URL) =>
  hostname === parseUrl(WEB_ORIGIN)?.hostname && pathname === PACKAGE_PATH && !search && !hash;

const isPlayStoreListing = ({ hostname, pathname, searchParams }: URL) =>
  hostname === PLAY_STORE_HOST &&
  pathname === PLAY_STORE_PATH &&
  searchParams.get('id') === build.applicationId;

const isAppStorePage = ({ hostname, pathname }: URL) =>
  hostname === APP_STORE_HOST && /\/app\/(?:[^/]+\/)?id\d+\/?$/.test(pathname);

/** The address when this kind of build may get its update there, or null. */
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

/** Where this build gets its next version, given what the service names; null when it mustn't go there. */
export function updateAddress(named: unknown): string | null {
  // A page is renewed by opening it again. Packages are for phones.
  if (system === 'web') return `${WEB_ORIGIN}/`;
  return trustedNativeUpdateUrl(named ?? DEFAULT_ADDRESSES[distribution], system, distribution);
}
