import { spawn, spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { cpSync, existsSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { dirname, join, relative } from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = dirname(dirname(fileURLToPath(import.meta.url)));
export const webFolder = join(root, 'dist', 'web');
const bin = (name) => join(root, 'node_modules', '.bin', name);

const environment = { ...process.env, EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1' };

/** Runs a command to its end; gives its output when asked to be quiet, and throws when it fails. */
export function run(command, args, { quiet = false, env = {} } = {}) {
  return new Promise((resolve, reject) => {
    let output = '';
    const child = spawn(command, args, {
      cwd: root,
      env: { ...environment, ...env },
      stdio: ['ignore', quiet ? 'pipe' : 'inherit', quiet ? 'pipe' : 'inherit'],
    });
    child.stdout?.on('data', (data) => (output += data));
    child.stderr?.on('data', (data) => (output += data));
    child.on('error', reject);
    child.on('close', (code) =>
      code === 0
        ? resolve(output)
        : reject(Object.assign(new Error(`${command} ${args.join(' ')} failed`), { output })),
    );
  });
}

export const runTool = (name, args, options) => run(bin(name), args, options);

/** Whether node_modules holds what the lock file names. Packages for other systems may be missing. */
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

const sources = [
  'app',
  'components',
  'lib',
  'tasks',
  'platform',
  'assets',
  'public',
  'index.ts',
  'app.json',
  'package-lock.json',
  'metro.config.js',
];

function fingerprint(env) {
  const list = spawnSync('git', ['ls-files', '-co', '--exclude-standard', '--', ...sources], {
    cwd: root,
    encoding: 'utf8',
  });
  const hash = createHash('sha256').update(JSON.stringify(env));
  for (const file of list.stdout.split('\n').filter(Boolean).sort()) {
    if (existsSync(join(root, file))) hash.update(file).update(readFileSync(join(root, file)));
  }
  return hash.digest('hex');
}

const FACES = ['300Light', '400Regular', '500Medium', '600SemiBold', '700Bold', '800ExtraBold', '900Black'];

/** Builds the browser half into dist/web, unless what is there was built from the same files. */
export async function buildWeb({ folder = webFolder, env = {} } = {}) {
  const mark = join(folder, '.built-from');
  const now = fingerprint(env);
  if (existsSync(mark) && readFileSync(mark, 'utf8') === now) return;
  console.log('Building the app for the browser…');
  rmSync(folder, { recursive: true, force: true });
  await runTool('expo', ['export', '--platform', 'web', '--output-dir', folder], {
    quiet: true,
    env: { CI: '1', ...env },
  });
  // The map library loads its worker and its styles from beside the app when the first map is shown.
  const library = join(root, 'node_modules', 'maplibre-gl', 'dist');
  mkdirSync(join(folder, 'maplibre'), { recursive: true });
  for (const file of ['maplibre-gl-worker.mjs', 'maplibre-gl-shared.mjs', 'maplibre-gl.css']) {
    cpSync(join(library, file), join(folder, 'maplibre', file));
  }
  for (const face of FACES) {
    const font = join(root, 'node_modules/@expo-google-fonts/outfit', face, `Outfit_${face}.ttf`);
    cpSync(font, join(folder, 'fonts', `${face}.ttf`));
  }
  // What the browser keeps for a start without a connection.
  const files = readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map((entry) => `/${relative(folder, join(entry.parentPath, entry.name))}`)
    .filter((path) => !/^\/(index\.html|metadata\.json|service-worker\.js)$/.test(path));
  const list = { version: now.slice(0, 16), files: ['/', ...files] };
  writeFileSync(join(folder, 'app-files.js'), `self.APP_FILES = ${JSON.stringify(list)};\n`);
  writeFileSync(mark, now);
}

/** A Chromium of this machine; installs Debian's when there is none and this user may. */
export async function findChromium() {
  const onPath = () =>
    ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']
      .map((name) => spawnSync('sh', ['-c', `command -v ${name}`], { encoding: 'utf8' }).stdout.trim())
      .find(Boolean);
  const found = process.env.CHROMIUM || onPath();
  if (found) return found;
  if (process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) {
    console.log('Installing Chromium…');
    await run('apt-get', ['update', '-qq'], { quiet: true });
    await run('apt-get', ['install', '-y', '-qq', 'chromium'], { quiet: true });
    const installed = onPath();
    if (installed) return installed;
  }
  throw new Error('No Chromium found. Install one, or name its path in CHROMIUM.');
}
