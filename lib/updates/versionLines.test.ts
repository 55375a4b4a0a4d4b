import { expect, test } from 'vitest';
import { versionLines } from './versionLines';

test.each([
  ['1.2.1', '1.2.1', '57', 'Build 57'],
  ['1.2.1', '1.2.0', '57', 'Native 1.2.0 · Build 57'],
  ['1.2.1', '1.2.0', null, 'Native 1.2.0'],
  ['1.2.1', null, null, ''],
])('code %s in package %s, build %s', (codeVersion, nativeVersion, buildNumber, native) => {
  expect(versionLines({ codeVersion, nativeVersion, buildNumber })).toEqual({
    app: `Scarrowden App v${codeVersion}`,
    native,
  });
});
