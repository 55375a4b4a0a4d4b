import { buildWeb, installPackages } from './tools.mjs';

await installPackages();
const webFolder = await buildWeb();

const { register } = await import('tsx/esm/api');
register();
const { main } = await import('../service/main.ts');
await main({ webFolder, args: process.argv.slice(2) });
