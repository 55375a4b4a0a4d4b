import { migrate } from '../core/database';
import type { App, Core } from '../core/http';
import { registerAccountSettings } from './accountSettings';
import { registerApple } from './apple';
import { registerDeletion, removeDeletedAccounts } from './deletion';
import { registerExport } from './export';
import { registerGoogle } from './google';
import { registerMailPages } from './mail';
import { registerMemories } from './memories';
import { registerPrivacyZones } from './privacyZones';
import { registerProfile } from './profile';
import { registerPushTokens } from './pushTokens';
import { registerSecurity } from './security';
import { registerSignIn } from './signIn';
import { registerSignUp } from './signUp';
import { registerStravaAccount } from './strava';
import { registerSummitLog } from './summitLog';
import { accountTables } from './tables';

export function registerAccounts(app: App, core: Core & { verifyEmail: boolean }) {
  migrate(core.database, 'accounts', accountTables);
  removeDeletedAccounts(core.database);

  app.get('/api/mobile/auth/capabilities', (context) =>
    context.json({ publicRegistration: true, googleSignIn: true, appleSignIn: true, stravaSignIn: false }),
  );
  registerSignUp(app, core);
  registerSignIn(app, core);
  registerMailPages(app, core);
  registerGoogle(app, core);
  registerApple(app, core);
  registerProfile(app, core);
  registerAccountSettings(app, core);
  registerSecurity(app, core);
  registerPrivacyZones(app, core);
  registerExport(app, core);
  registerDeletion(app, core);
  registerStravaAccount(app, core);
  registerSummitLog(app, core);
  registerMemories(app, core);
  registerPushTokens(app, core);
}
