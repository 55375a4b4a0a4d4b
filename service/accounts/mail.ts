import { html } from 'hono/html';
import type { Database } from '../core/database';
import { type App, type Core, Refusal } from '../core/http';
import { readForm } from '../core/input';
import { page } from '../core/page';
import { digest, hashPassword, newToken } from '../core/secrets';
import { readNewPassword } from './fields';
import { changePassword } from './sessions';

const LINK_LIFE_MS = 60 * 60_000;

const LINKS = {
  verify: { path: '/verify-email', subject: 'Verify your email address' },
  reset: { path: '/reset-password', subject: 'Choose a new password' },
};

type Purpose = keyof typeof LINKS;

export function sendLink(
  { database, deliverMail }: Core,
  purpose: Purpose,
  user: { id: number; email: string },
) {
  const token = newToken();
  database.insert('mail_links', {
    token_digest: digest(token),
    user_id: user.id,
    purpose,
    expires_at: Date.now() + LINK_LIFE_MS,
  });
  const { path, subject } = LINKS[purpose];
  deliverMail({ to: user.email, subject, link: `${path}?token=${token}` });
}

/** The id of the user who got the link. Each link works once. */
function takeLink(database: Database, purpose: Purpose, token = ''): number {
  const link = database.first<{ user_id: number }>(
    'DELETE FROM mail_links WHERE token_digest = ? AND purpose = ? AND expires_at > ? RETURNING user_id',
    digest(token),
    purpose,
    Date.now(),
  );
  if (!link)
    throw new Refusal(400, 'This link has expired or has already been used. Please ask for a new one.');
  return link.user_id;
}

/** The pages that the links in mails open. */
export function registerMailPages(app: App, { database }: Core) {
  app.get(LINKS.verify.path, (context) => {
    const userId = takeLink(database, 'verify', context.req.query('token'));
    database.run('UPDATE users SET email_verified = 1 WHERE id = ?', userId);
    return context.html(
      page('Your email address is verified', html`<p>You can sign in to Scarrowden now.</p>`),
    );
  });

  app.get(LINKS.reset.path, (context) =>
    context.html(
      page(
        'Choose a new password',
        html`<form method="post">
          <input type="password" name="password" aria-label="New password" placeholder="12+ characters"
            autocomplete="new-password" minlength="12" required pattern=".{0,64}"
            title="Use no more than 64 characters." />
          <button class="main">Save password</button>
        </form>`,
      ),
    ),
  );

  app.post(LINKS.reset.path, async (context) => {
    const { password } = await readForm(context);
    const hash = await hashPassword(readNewPassword(password));
    const userId = takeLink(database, 'reset', context.req.query('token'));
    changePassword(database, userId, hash);
    // The user could read the mail, so the address is theirs.
    database.update('users', userId, { email_verified: true });
    return context.html(page('Your password has been changed', html`<p>You can sign in with it now.</p>`));
  });
}
