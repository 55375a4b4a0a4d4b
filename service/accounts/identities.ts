import type { Database } from '../core/database';
import { Refusal } from '../core/http';
import { startSession } from './sessions';

/** A person's account at Google or Apple. */
export interface Identity {
  provider: 'google' | 'apple';
  /** The provider's permanent id for the person. */
  subject: string;
  email?: string;
  name: string;
}

/** Signs in the person whom the provider has identified. A new person gets an account. */
export function signInAs(database: Database, { provider, subject, email, name }: Identity) {
  return database.transaction(() => {
    const known = database.first<{ user_id: number }>(
      'SELECT user_id FROM identities WHERE provider = ? AND subject = ?',
      provider,
      subject,
    );
    if (known) return { ...startSession(database, known.user_id), isNew: false };

    if (!email)
      throw new Refusal(400, 'You need a verified email address to sign in this way.', 'unverified_email');
    if (database.first('SELECT 1 FROM users WHERE email = ?', email)) {
      throw new Refusal(409, 'Please sign in with your email and password.', 'email_in_use');
    }
    const id = database.insert('users', { name, email, email_verified: true });
    database.insert('identities', { provider, subject, user_id: id });
    return { ...startSession(database, id), isNew: true };
  });
}
