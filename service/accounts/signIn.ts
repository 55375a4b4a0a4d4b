import { type App, type Core, Refusal } from '../core/http';
import { readBody } from '../core/input';
import { passwordMatches } from '../core/secrets';
import { readEmail } from './fields';
import { sendLink } from './mail';
import { endSession, startSession } from './sessions';

interface Account {
  id: number;
  email: string;
  email_verified: number;
  password: string | null;
}

export function registerSignIn(app: App, core: Core) {
  const { database, requireUser } = core;
  const accountOf = (email: string) =>
    database.first<Account>('SELECT id, email, email_verified, password FROM users WHERE email = ?', email);

  app.post('/api/mobile/login', async (context) => {
    const { email, password } = await readBody(context);
    if (typeof email !== 'string' || typeof password !== 'string') {
      throw new Refusal(400, 'Please enter your email and password.');
    }
    const account = accountOf(email.trim().toLowerCase());
    if (!(await passwordMatches(password, account?.password)) || !account) {
      throw new Refusal(401, 'That email and password do not match. Please try again.');
    }
    if (!account.email_verified) {
      sendLink(core, 'verify', account);
      throw new Refusal(403, 'Verify your email before signing in.', 'EMAIL_NOT_VERIFIED');
    }
    return context.json(startSession(database, account.id));
  });

  app.post('/api/mobile/account/forgot-password', async (context) => {
    const account = accountOf(readEmail((await readBody(context)).email));
    if (account) sendLink(core, 'reset', account);
    return context.json({});
  });

  app.delete('/api/mobile/logout', requireUser, (context) => {
    endSession(database, context);
    return context.json({});
  });
}
