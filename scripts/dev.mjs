import { join } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { copyLibraryFiles, installPackages, root, runTool } from './tools.mjs';

/** The bundler's. Its usual one may be taken by another React Native project. */
const PORT = '8786';
const bundler = `http://localhost:${PORT}`;

await installPackages();
// The bundler also serves the files of this folder.
copyLibraryFiles(join(root, 'public'));
// Without this, the bundler would go on after the service has ended, for example because its port is in use.
const ending = new AbortController();
process.on('exit', () => ending.abort());
process.on('SIGTERM', () => process.exit());
runTool('expo', ['start', '--port', PORT], { quiet: true, signal: ending.signal });
while (!(await fetch(`${bundler}/status`).catch(() => null))?.ok) await setTimeout(200);

const { register } = await import('tsx/esm/api');
register();
const { main } = await import('../service/main.ts');
await main({ bundler, args: process.argv.slice(2) });
