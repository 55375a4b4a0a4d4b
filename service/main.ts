import { fileURLToPath } from 'node:url';
import { DEMONSTRATION_ACCOUNT } from './demonstration/content';
import { startService } from './server';

const DATABASE = fileURLToPath(new URL('../.data/service.db', import.meta.url));

/** Runs the practice service with the built app beside it. */
export async function main({ webFolder, args }: { webFolder: string; args: string[] }) {
  const option = (name: string) => Number(args[args.indexOf(name) + 1]) || undefined;
  const port = option('--port') ?? 8787;
  const { origin } = await startService({
    port,
    webFolder,
    database: DATABASE,
    hillCount: option('--hills'),
    deliverMail: ({ to, subject, link }) => console.log(`Mail to ${to}: ${subject}\n  ${origin}${link}`),
  }).catch((error) => {
    if (error.code !== 'EADDRINUSE') throw error;
    console.error(`Port ${port} is taken. Choose another one: npm start -- --port ${port + 1}`);
    process.exit(1);
  });
  const { email, password } = DEMONSTRATION_ACCOUNT;
  console.log(`\nScarrowden is ready: ${origin}\nSign in as ${email} with the password: ${password}\n`);
}
