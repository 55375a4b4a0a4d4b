import { fileURLToPath } from 'node:url';
import { parseArgs } from 'node:util';
import type { AppOptions } from './app';
import { DEMONSTRATION_ACCOUNT } from './demonstration/content';
import { paintInAdvance } from './pictures';
import { startService } from './server';

const DATABASE = fileURLToPath(new URL('../.data/practice.db', import.meta.url));

/** Runs the practice service, which also serves the app. */
export async function main({ args, ...app }: { args: string[] } & Pick<AppOptions, 'webFolder' | 'bundler'>) {
  const options = { port: { type: 'string', default: '8787' }, hills: { type: 'string' } } as const;
  const { values } = parseArgs({ args, options });
  const port = Number(values.port);
  const { origin, database } = await startService({
    port,
    ...app,
    database: DATABASE,
    hillCount: Number(values.hills) || undefined,
    deliverMail: ({ to, subject, link }) => console.log(`Email to ${to}: ${subject}\n  ${origin}${link}`),
  }).catch((error) => {
    if (error.code !== 'EADDRINUSE') throw error;
    console.error(`Port ${port} is already in use. Add another one to the command: -- --port ${port + 1}`);
    process.exit(1);
  });
  const { email, password } = DEMONSTRATION_ACCOUNT;
  console.log(`\nScarrowden is ready: ${origin}\nSign in as ${email} with the password: ${password}\n`);
  await paintInAdvance(database);
}
