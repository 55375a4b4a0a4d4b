// Runs every measurement in scripts/bench, or those whose names begin with an argument.
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { buildWeb, findChromium, installPackages, root, run, webFolder } from './tools.mjs';

await installPackages();
await buildWeb();
const env = { CHROMIUM: await findChromium(), WEB_FOLDER: webFolder };
const wanted = process.argv.slice(2);
for (const file of readdirSync(join(root, 'scripts', 'bench')).filter((name) => /\.bench\.m?ts$/.test(name))) {
  if (wanted.length && !wanted.some((name) => file.startsWith(name))) continue;
  console.log(`\n${file.replace(/\.bench.*/, '')}`);
  await run(process.execPath, ['--import', 'tsx', join('scripts', 'bench', file)], { env });
}
