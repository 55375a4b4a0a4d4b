import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { check, finish, lint, tests, types } from './checks.mjs';
import { buildWeb, findChromium, installPackages, runTool, webFolder } from './tools.mjs';

async function androidBundle() {
  const folder = mkdtempSync(join(tmpdir(), 'scarrowden-android-'));
  try {
    await runTool('expo', ['export', '--platform', 'android', '--output-dir', folder], {
      quiet: true,
      env: { CI: '1' },
    });
  } finally {
    rmSync(folder, { recursive: true, force: true });
  }
}

/** What a recording with the phone in the pocket needs, and the link that ends a sign-in. */
const MANIFEST_NEEDS = [
  'android.permission.ACCESS_FINE_LOCATION',
  'android.permission.ACCESS_BACKGROUND_LOCATION',
  'android.permission.FOREGROUND_SERVICE_LOCATION',
  'android:scheme="scarrowdenapp"',
];

async function androidManifest() {
  await runTool('expo', ['prebuild', '--platform', 'android', '--no-install', '--clean'], {
    quiet: true,
    env: { CI: '1' },
  });
  const manifest = readFileSync('android/app/src/main/AndroidManifest.xml', 'utf8');
  const missing = MANIFEST_NEEDS.filter((need) => !manifest.includes(need));
  if (missing.length) throw new Error(`The Android manifest lacks ${missing.join(', ')}`);
}

await installPackages();
await Promise.all([check('types', types), check('lint', lint), tests('unit tests', [])]);
await check('browser build', () => buildWeb());
await check('Android bundle', androidBundle);
await check('Android manifest', androidManifest);
let chromium;
await check('Chromium', async () => {
  chromium = await findChromium();
});
if (chromium) {
  await tests('browser tests', ['--config', 'tests/vitest.config.mts'], {
    CHROMIUM: chromium,
    WEB_FOLDER: webFolder,
  });
}
finish();
