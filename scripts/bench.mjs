// Runs every measurement in scripts/bench, or those whose names begin with an argument.
import { mkdirSync, readdirSync } from 'node:fs';
import { join } from 'node:path';
import { buildWeb, findChromium, installPackages, root, run } from './tools.mjs';

await installPackages();
const webFolder = await buildWeb();
const { build } = await import('esbuild');
const env = { CHROMIUM: await findChromium(), WEB_FOLDER: webFolder };
const folder = join(root, 'node_modules', '.cache', 'bench');
mkdirSync(folder, { recursive: true });

const wanted = process.argv.slice(2);
for (const file of readdirSync(join(root, 'scripts', 'bench')).filter((name) =>
  /\.bench\.m?ts$/.test(name),
)) {
  const name = file.slice(0, file.indexOf('.bench.'));
  if (wanted.length && !wanted.some((start) => name.startsWith(start))) continue;
  console.log(`\n${name}`);
  if (file.endsWith('.mts')) {
    // Measures the built app in a browser, with the service as it is.
    await run(process.execPath, ['--import', 'tsx', join('scripts', 'bench', file)], { env });
    continue;
  }
  const outfile = join(folder, `${name}.mjs`);
  // The app's code runs here as in the unit tests, on Node's half of the platform.
  await build({
    entryPoints: [join(root, 'scripts', 'bench', file)],
    outfile,
    bundle: true,
    platform: 'node',
    format: 'esm',
    packages: 'external',
    resolveExtensions: ['.node.tsx', '.node.ts', '.tsx', '.ts', '.json'],
    alias: { 'react-native': 'react-native-web' },
    logLevel: 'error',
  });
  await run(process.execPath, [outfile], { env });
}
