import { checkAndroidManifest } from './androidManifest.mjs';
import { check, finish, lint, tests, types } from './checks.mjs';
import {
  buildPhone,
  buildWeb,
  findChromium,
  installPackages,
  runExpo,
  withTemporaryFolder,
} from './tools.mjs';

const androidBundle = () =>
  withTemporaryFolder((folder) => runExpo(['export', '--platform', 'android', '--output-dir', folder]));

await installPackages();
const [chromium] = await Promise.all([
  check('Chromium', findChromium),
  check('types', types),
  check('lint', lint),
  tests('unit tests', []),
]);
const webFolder = await check('browser build', buildWeb);
await check('Android bundle', androidBundle);
await check('Android manifest', checkAndroidManifest);
const phoneFolder = await check('phone build', buildPhone);
if (phoneFolder) {
  await tests('phone tests', ['--config', 'tests/phone/vitest.config.mts'], { PHONE_FOLDER: phoneFolder });
}
if (webFolder && chromium) {
  await tests('browser tests', ['--config', 'tests/browser/vitest.config.mts'], {
    CHROMIUM: chromium,
    WEB_FOLDER: webFolder,
  });
}
finish();
