import { expect, it } from 'vitest';
import { trustedNativeUpdateUrl, updateAddress } from './updateAddress';

const PACKAGE = 'https://scarrowden.example/scarrowden.apk';
const LISTING = 'https://play.google.com/store/apps/details';

it('takes packages from the service only, at their one address', () => {
  const trusted = (url: unknown) => trustedNativeUpdateUrl(url, 'android', 'internal');
  expect(trusted(` ${PACKAGE.replace('scarrowden.example', 'SCARROWDEN.example')} `)).toBe(PACKAGE);
  const refused = [
    `${PACKAGE}?v=2`,
    `${PACKAGE}#2`,
    'https://scarrowden.example/other/scarrowden.apk',
    'https://scarrowden.example/photos/..%2Fscarrowden.apk',
    'https://scarrowden.example.evil.example/scarrowden.apk',
    'https://files.scarrowden.example/scarrowden.apk',
    'https://scarrowden.example:8443/scarrowden.apk',
    'https://scarrowden.example@evil.example/scarrowden.apk',
    'https://ann:secret@scarrowden.example/scarrowden.apk',
    'http://scarrowden.example/scarrowden.apk',
    '/scarrowden.apk',
    `${LISTING}?id=com.scarrowden.app`,
    ' ',
    null,
  ];
  expect(refused.map(trusted)).toEqual(refused.map(() => null));
});

it('sends store builds to the listing of this very app', () => {
  const play = (url: string) => trustedNativeUpdateUrl(url, 'android', 'store');
  expect(play(`${LISTING}?hl=en&id=com.scarrowden.app`)).not.toBeNull();
  expect(play(`${LISTING}?id=com.other.app`)).toBeNull();
  expect(play(PACKAGE)).toBeNull();
  const apple = (path: string) => trustedNativeUpdateUrl(`https://apps.apple.com${path}`, 'ios', 'store');
  expect(apple('/gb/app/scarrowden/id123/')).not.toBeNull();
  expect(apple('/app/id123')).not.toBeNull();
  expect(apple('/app/a/b/id123')).toBeNull();
  expect(apple('/developer/id123')).toBeNull();
});

it('uses the built-in address if the service names none, but no address if it names an untrusted one', () => {
  expect(updateAddress(undefined)).toBe(PACKAGE);
  expect(updateAddress('https://evil.example/scarrowden.apk')).toBeNull();
});
