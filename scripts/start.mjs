import { buildWeb, installPackages, webFolder } from './tools.mjs';

await installPackages();
await buildWeb();

const { register } = await import('tsx/esm/api');
register();
const { main } = await import('../service/main.ts');
await main({ webFolder, args: process.argv.slice(2) });
