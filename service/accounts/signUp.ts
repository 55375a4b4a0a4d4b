import { type App, type Core, Refusal } from '../core/http';
import { readBody, text } from '../core/input';
import { hashPassword } from '../core/secrets';
import { readEmail, readNewPassword } from './fields';
import { sendLink } from './mail';
import { startSession } from './sessions';

export function registerSignUp(app: App, core: Core & { verifyEmail: boolean }) {
  const { database, verifyEmail } = core;

  app.post('/api/mobile/register', async (context) => {
    const body = await readBody(context);
    const name = text(body.name, 50, 'Please enter a name of up to 50 characters.').trim();
    const email = readEmail(body.email);
    const password = await hashPassword(readNewPassword(body.password));
    if (database.first('SELECT 1 FROM users WHERE email = ?', email)) {
      throw new Refusal(409, 'There is already an account with this email address. Please sign in.');
    }
    const id = database.insert('users', { name, email, password, email_verified: !verifyEmail });
    if (!verifyEmail) return context.json(startSession(database, id), 201);
    sendLink(core, 'verify', { id, email });
    return context.json({ requiresEmailVerification: true }, 201);
  });
}
