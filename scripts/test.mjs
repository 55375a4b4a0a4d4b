import { readdirSync, readFileSync, symlinkSync } from 'node:fs';
import { join } from 'node:path';
import { check, finish, lint, tests, types } from './checks.mjs';
import { buildWeb, findChromium, installPackages, root, runExpo, withFolder } from './tools.mjs';

const androidBundle = () =>
  withFolder((folder) => runExpo(['export', '--platform', 'android', '--output-dir', folder]));

/** What a recording with the phone in the pocket needs, a voice note, an update, and the link that ends a sign-in. */
const MANIFEST_NEEDS = [
  'android.permission.ACCESS_FINE_LOCATION',
  'android.permission.ACCESS_BACKGROUND_LOCATION',
  'android.permission.FOREGROUND_SERVICE_LOCATION',
  'android.permission.RECORD_AUDIO',
  'android.permission.REQUEST_INSTALL_PACKAGES',
  'android:scheme="scarrowdenapp"',
];

/** Writes the native project into another folder, since android/ may hold a build that took long. */
const androidManifest = () =>
  withFolder(async (folder) => {
    for (const name of readdirSync(root)) {
      if (name !== 'android') symlinkSync(join(root, name), join(folder, name));
    }
    await runExpo(['prebuild', folder, '--platform', 'android', '--no-install']);
    const manifest = readFileSync(join(folder, 'android/app/src/main/AndroidManifest.xml'), 'utf8');
    const missing = MANIFEST_NEEDS.filter((need) => !manifest.includes(need));
    if (missing.length) throw new Error(`The Android manifest lacks ${missing.join(', ')}`);
  });

await installPackages();
await Promise.all([check('types', types), check('lint', lint), tests('unit tests', [])]);
const webFolder = await check('browser build', buildWeb);
await check('Android bundle', androidBundle);
await check('Android manifest', androidManifest);
const chromium = await check('Chromium', findChromium);
if (webFolder && chromium) {
  await tests('browser tests', ['--config', 'tests/vitest.config.mts'], {
    CHROMIUM: chromium,
    WEB_FOLDER: webFolder,
  });
}
finish();
