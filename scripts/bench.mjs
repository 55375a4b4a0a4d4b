// Runs all benchmarks in scripts/bench, or only those whose names begin with one of the arguments.
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { buildWeb, findChromium, installPackages, root, run } from './tools.mjs';

await installPackages();
const { build } = await import('esbuild');

const wanted = process.argv.slice(2);
const files = readdirSync(join(root, 'scripts', 'bench'))
  .filter((file) => /\.bench\.m?ts$/.test(file))
  .filter((file) => !wanted.length || wanted.some((start) => file.startsWith(start)));

/** These benchmarks run the built app in a browser, together with the practice service. */
const isForBrowser = (file) => file.endsWith('.mts');
const env = files.some(isForBrowser)
  ? { CHROMIUM: await findChromium(), WEB_FOLDER: await buildWeb() }
  : undefined;

for (const file of files) {
  const name = file.slice(0, file.indexOf('.bench.'));
  console.log(`\n${name}`);
  if (isForBrowser(file)) {
    await run(process.execPath, ['--import', 'tsx', join('scripts', 'bench', file)], { env });
    continue;
  }
  const outfile = join(root, 'node_modules', '.cache', 'bench', `${name}.mjs`);
  // As in the unit tests, the `.node` files of platform/ stand in for the phone.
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
  await run(process.execPath, [outfile]);
}
