import { once } from 'node:events';
import { createServer } from 'node:net';
import { join } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { copyLibraryFiles, installPackages, root, runTool } from './tools.mjs';

/** The bundler's usual port may be taken by another project, or by another copy of this one. */
async function findFreePort() {
  const server = createServer().listen(0);
  await once(server, 'listening');
  const { port } = server.address();
  server.close();
  return String(port);
}

await installPackages();
// The bundler also serves the files of this folder.
copyLibraryFiles(join(root, 'public'));
// Without this, the bundler would go on after the service has ended, for example because its port is in use.
const ending = new AbortController();
process.on('exit', () => ending.abort());
process.on('SIGTERM', () => process.exit());
const port = await findFreePort();
const bundler = `http://localhost:${port}`;
runTool('expo', ['start', '--port', port], { quiet: true, signal: ending.signal });
while (!(await fetch(`${bundler}/status`).catch(() => null))?.ok) await setTimeout(200);

const { register } = await import('tsx/esm/api');
register();
const { main } = await import('../service/main.ts');
await main({ bundler, args: process.argv.slice(2) });
