import { spawn, spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { cpSync, existsSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join, relative } from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = dirname(dirname(fileURLToPath(import.meta.url)));
const bin = (name) => join(root, 'node_modules', '.bin', name);

const environment = {
  ...process.env,
  EXPO_OFFLINE: '1',
  EXPO_NO_TELEMETRY: '1',
  // The builds made here ignore this variable: the browser app always talks to the service that delivers it.
  EXPO_PUBLIC_SERVICE_ORIGIN: '',
};

/** Runs a command, and rejects if it fails. With `quiet`, it returns the output instead of printing it. */
export function run(command, args, { quiet = false, env = {}, signal } = {}) {
  return new Promise((resolve, reject) => {
    let output = '';
    const child = spawn(command, args, {
      cwd: root,
      env: { ...environment, ...env },
      signal,
      stdio: ['ignore', quiet ? 'pipe' : 'inherit', quiet ? 'pipe' : 'inherit'],
    });
    child.stdout?.on('data', (data) => (output += data));
    child.stderr?.on('data', (data) => (output += data));
    child.on('error', reject);
    child.on('close', (code) => {
      if (code === 0) return resolve(output);
      const error = new Error(`${command} ${args.join(' ')} failed\n${output}`);
      // The command's output is more useful than a stack trace of this script.
      error.stack = error.message;
      reject(error);
    });
  });
}

export const runTool = (name, args, options) => run(bin(name), args, options);

/** Runs Expo's command line tool as on a build server, where it asks no questions. */
export const runExpo = (args) => runTool('expo', args, { quiet: true, env: { CI: '1' } });

/** Calls `work` with a new, empty folder, and removes the folder afterwards. */
export async function withTemporaryFolder(work) {
  const folder = mkdtempSync(join(tmpdir(), 'scarrowden-'));
  try {
    return await work(folder);
  } finally {
    rmSync(folder, { recursive: true, force: true });
  }
}

/** All files in a folder and its subfolders, as relative paths. */
const filesIn = (folder) =>
  readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map((entry) => relative(folder, join(entry.parentPath, entry.name)));

/** Whether node_modules matches the lock file. Packages for other systems may be missing. */
function hasPackages() {
  const packagesIn = (file) => JSON.parse(readFileSync(join(root, file), 'utf8')).packages;
  try {
    const installed = packagesIn('node_modules/.package-lock.json');
    return Object.entries(packagesIn('package-lock.json')).every(
      ([path, { version, optional }]) =>
        path === '' || installed[path]?.version === version || (optional && !installed[path]),
    );
  } catch {
    return false;
  }
}

export async function installPackages() {
  if (hasPackages()) return;
  console.log('Installing packages…');
  await run('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error']);
}

const SOURCE_FOLDERS = ['app', 'components', 'lib', 'tasks', 'platform', 'assets', 'public'];
const SOURCE_FILES = [
  'index.ts',
  'startUp.ts',
  'app.json',
  'app.config.js',
  'package-lock.json',
  'babel.config.js',
  'metro.config.js',
  'scripts/tools.mjs',
];

/** Unit tests, and the files that stand in for the phone in them. */
const isForTests = (file) => /\.(test|node)\.tsx?$/.test(file);

/** Changes with everything that goes into a build: the sources and the app's settings. */
function fingerprint() {
  const files = SOURCE_FOLDERS.flatMap((folder) =>
    filesIn(join(root, folder)).map((file) => join(folder, file)),
  );
  const settings = Object.entries(environment).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));
  const hash = createHash('sha256').update(JSON.stringify(settings.sort()));
  for (const file of [...files, ...SOURCE_FILES].sort()) {
    if (!isForTests(file)) hash.update(file).update(readFileSync(join(root, file)));
  }
  return hash.digest('hex');
}

const FACES = ['300Light', '400Regular', '500Medium', '600SemiBold', '700Bold', '800ExtraBold', '900Black'];

/** Whether the build in the folder is up to date. Call `done` after a new build. */
function lastBuild(folder) {
  const mark = join(folder, '.built-from');
  const now = fingerprint();
  const isCurrent = existsSync(mark) && readFileSync(mark, 'utf8') === now;
  return { now, isCurrent, done: () => writeFileSync(mark, now) };
}

/**
 * Builds the Android app for the phone tests, with React's development checks and as readable JavaScript.
 * Does nothing if the folder's build is up to date. Returns the folder.
 */
export async function buildPhone({ folder = join(root, 'dist', 'phone') } = {}) {
  const { isCurrent, done } = lastBuild(folder);
  if (isCurrent) return folder;
  rmSync(folder, { recursive: true, force: true });
  const readable = ['--dev', '--no-minify', '--no-bytecode'];
  await runExpo(['export', '--platform', 'android', ...readable, '--output-dir', folder]);
  done();
  return folder;
}

/** Copies the files that browsers load from libraries as they are. Removes those of older versions. */
export function copyLibraryFiles(folder) {
  for (const old of ['maplibre', 'fonts']) rmSync(join(folder, old), { recursive: true, force: true });
  // When the first map is shown, the map library loads its worker and styles from these files.
  const library = join(root, 'node_modules', 'maplibre-gl', 'dist');
  for (const file of ['maplibre-gl-worker.mjs', 'maplibre-gl-shared.mjs', 'maplibre-gl.css']) {
    cpSync(join(library, file), join(folder, 'maplibre', file));
  }
  for (const face of FACES) {
    const font = join(root, 'node_modules/@expo-google-fonts/outfit', face, `Outfit_${face}.ttf`);
    cpSync(font, join(folder, 'fonts', `${face}.ttf`));
  }
}

/** Builds the app for the browser. Does nothing if the folder's build is up to date. Returns the folder. */
export async function buildWeb({ folder = join(root, 'dist', 'web') } = {}) {
  const { now, isCurrent, done } = lastBuild(folder);
  if (isCurrent) return folder;
  console.log('Building the app for the browser…');
  rmSync(folder, { recursive: true, force: true });
  await runExpo(['export', '--platform', 'web', '--output-dir', folder]);
  // The code that several screens share is large, and the first screen doesn't need it. So it is removed from
  // the page, and the app loads it later (see platform/sharedCode.web.ts).
  const page = join(folder, 'index.html');
  const html = readFileSync(page, 'utf8');
  const [shared, path] = /<script src="([^"]*__common[^"]*)"[^>]*><\/script>/.exec(html) ?? [];
  const [, entry] = /src="([^"]*\/index-[^"]*)"/.exec(html) ?? [];
  if (!shared || !entry)
    throw new Error('index.html does not have the expected scripts. Has the bundler changed?');
  writeFileSync(
    page,
    html.replace(shared, '').replace('</head>', () => `<meta name="shared-code" content="${path}" /></head>`),
  );
  // React creates several errors while it loads. For each, the browser parses all running functions again. If
  // the app were started at the top level of the file, the browser would parse the whole file each time. So
  // the app starts inside a small function.
  const code = readFileSync(join(folder, entry), 'utf8');
  const start = /(?:^__r\(\d+\);\s*)+$/m.exec(code);
  if (!start) throw new Error('The entry script does not end as expected. Has the bundler changed?');
  writeFileSync(
    join(folder, entry),
    `${code.slice(0, start.index)}queueMicrotask(() => {\n${start[0].trim()}\n});\n`,
  );
  copyLibraryFiles(folder);
  // The files that the service worker caches for offline use.
  const files = filesIn(folder)
    .map((file) => `/${file}`)
    .filter((path) => !/^\/(index\.html|metadata\.json|service-worker\.js)$/.test(path));
  const list = { version: now.slice(0, 16), files: ['/', ...files] };
  writeFileSync(join(folder, 'app-files.js'), `self.APP_FILES = ${JSON.stringify(list)};\n`);
  done();
  return folder;
}

/** The first one has no windows, and runs the same tests with half the work. */
const CHROMIUM_COMMANDS = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
];
/** On a Mac, browsers are apps without a command. */
const CHROMIUM_APPS = [
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
];

/** Finds Chromium or Chrome. If there is none, this installs Debian's Chromium, which only works as root. */
export async function findChromium() {
  const onPath = () =>
    CHROMIUM_COMMANDS.map((name) =>
      spawnSync('sh', ['-c', `command -v ${name}`], { encoding: 'utf8' }).stdout.trim(),
    ).find(Boolean);
  const found = process.env.CHROMIUM || onPath() || CHROMIUM_APPS.find(existsSync);
  if (found) return found;
  if (process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) {
    console.log('Installing Chromium…');
    await run('apt-get', ['update', '-qq'], { quiet: true });
    await run('apt-get', ['install', '-y', '-qq', 'chromium-headless-shell'], { quiet: true });
    const installed = onPath();
    if (installed) return installed;
  }
  throw new Error('Chrome or Chromium was not found. Install one of them, or set CHROMIUM to its path.');
}
