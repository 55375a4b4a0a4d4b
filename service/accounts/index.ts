import { migrate } from '../core/database';
import type { App, Core } from '../core/http';
import { registerApple } from './apple';
import { registerGoogle } from './google';
import { registerMailPages } from './mail';
import { registerMemories } from './memories';
import { registerProfile } from './profile';
import { registerPushTokens } from './pushTokens';
import { registerSignIn } from './signIn';
import { registerSignUp } from './signUp';
import { registerSummitLog } from './summitLog';
import { accountTables } from './tables';

export function registerAccounts(app: App, core: Core & { verifyEmail: boolean }) {
  migrate(core.database, 'accounts', accountTables);

  app.get('/api/mobile/auth/capabilities', (context) =>
    context.json({ publicRegistration: true, googleSignIn: true, appleSignIn: true, stravaSignIn: false }),
  );
  registerSignUp(app, core);
  registerSignIn(app, core);
  registerMailPages(app, core);
  registerGoogle(app, core);
  registerApple(app, core);
  registerProfile(app, core);
  registerSummitLog(app, core);
  registerMemories(app, core);
  registerPushTokens(app, core);
}
