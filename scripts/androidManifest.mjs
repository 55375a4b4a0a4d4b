import { existsSync, readdirSync, readFileSync, symlinkSync } from 'node:fs';
import { join } from 'node:path';
import { root, runExpo, withTemporaryFolder } from './tools.mjs';

/** All permissions of the Android app, and their reasons. app.json blocks the others that libraries want. */
const PERMISSIONS = {
  ACCESS_FINE_LOCATION: 'the track of a walk',
  ACCESS_COARSE_LOCATION: 'Android gives the exact place only beside the approximate one',
  ACCESS_BACKGROUND_LOCATION: 'a walk that goes on with the phone in the pocket',
  FOREGROUND_SERVICE: 'the same',
  FOREGROUND_SERVICE_LOCATION: 'the same',
  RECEIVE_BOOT_COMPLETED: 'positions come as jobs, which Android keeps over a restart',
  POST_NOTIFICATIONS: 'messages, and the notice of a running recording',
  VIBRATE: 'messages, up to Android 7',
  INTERNET: 'the service and the maps',
  ACCESS_NETWORK_STATE: 'whether there is signal',
  CAMERA: 'photos for a chat',
  RECORD_AUDIO: 'voice notes',
  MODIFY_AUDIO_SETTINGS: 'their sound',
  READ_MEDIA_IMAGES: 'photos that were taken on a walk',
  READ_MEDIA_VIDEO: 'videos that were taken on a walk',
  READ_MEDIA_VISUAL_USER_SELECTED: 'some of these in place of all',
  READ_EXTERNAL_STORAGE: 'these, up to Android 12',
  WRITE_EXTERNAL_STORAGE: "the camera's photos and films, up to Android 10",
  REQUEST_INSTALL_PACKAGES: 'updates, where no store brings them',
};

/** The scheme of the links that return to the app after a sign-in. */
const SCHEME = 'android:scheme="scarrowdenapp"';

function permissionsIn(manifest) {
  const entries = manifest.match(/<uses-permission\b[^>]*>/g) ?? [];
  return entries.map((entry) => ({
    name: /android:name="(?:android\.permission\.)?([^"]+)"/.exec(entry)[1],
    isRefused: entry.includes('tools:node="remove"'),
  }));
}

/** The manifests of all libraries. The Android build merges them into the app's own. */
const libraryManifests = () =>
  Object.keys(JSON.parse(readFileSync(join(root, 'package.json'), 'utf8')).dependencies)
    .map((name) => join(root, 'node_modules', name, 'android/src/main/AndroidManifest.xml'))
    .filter((path) => existsSync(path))
    .map((path) => readFileSync(path, 'utf8'));

function assertComplete(manifest) {
  const own = permissionsIn(manifest);
  const refused = new Set(own.filter(({ isRefused }) => isRefused).map(({ name }) => name));
  const asked = new Set([...own, ...libraryManifests().flatMap(permissionsIn)].map(({ name }) => name));
  const granted = [...asked].filter((name) => !refused.has(name));
  const needless = granted.filter((name) => !(name in PERMISSIONS));
  if (needless.length)
    throw new Error(
      `The Android app asks for permissions that have no reason in this file: ${needless.join(', ')}`,
    );
  const missing = Object.keys(PERMISSIONS).filter((name) => !granted.includes(name));
  if (!manifest.includes(SCHEME)) missing.push(SCHEME);
  if (missing.length) throw new Error(`The Android manifest is missing ${missing.join(', ')}`);
}

/** Generates the native project in a temporary folder, because android/ may contain a finished build. */
export const checkAndroidManifest = () =>
  withTemporaryFolder(async (folder) => {
    for (const name of readdirSync(root)) {
      if (name !== 'android') symlinkSync(join(root, name), join(folder, name));
    }
    await runExpo(['prebuild', folder, '--platform', 'android', '--no-install']);
    assertComplete(readFileSync(join(folder, 'android/app/src/main/AndroidManifest.xml'), 'utf8'));
  });
