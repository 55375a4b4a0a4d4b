import { Hono } from 'hono';
import { bodyLimit } from 'hono/body-limit';
import { compress } from 'hono/compress';
import { registerAccounts } from './accounts';
import { requireUserOf, welcomeVisitorsOf } from './accounts/sessions';
import { registerActivities } from './activities';
import { registerCommunity } from './community';
import { indexReferences, openDatabase } from './core/database';
import { registerFaults } from './core/faults';
import { type Core, type Env, type Mail, Refusal, replyToError } from './core/http';
import { prepareRepeats } from './core/repeats';
import { registerUploads } from './core/uploads';
import { once } from './country/data';
import { catalogueOf } from './country/hills';
import { addDemonstration } from './demonstration';
import { registerFeedback } from './feedback';
import { registerForum } from './forum';
import { registerGuides } from './guides';
import { registerHills } from './hills';
import { registerImports } from './imports';
import { registerLegal } from './legal';
import { registerMaps } from './maps';
import { registerMessages } from './messages';
import { registerNotifications } from './notifications';
import { servePages } from './pages';
import { registerPictures } from './pictures';
import { registerRecording } from './recording';
import { registerRoutes } from './routes';
import { registerUpdates } from './updates';
import { registerWeather } from './weather';

/** An activity file of 50 MB with room for its form. */
const MAX_BODY_BYTES = 52 * 1024 * 1024;

export interface AppOptions {
  /** Path of the SQLite file; in memory when left out. */
  database?: string;
  /** The built app, served for every address that isn't the service's own. */
  webFolder?: string;
  /** Only the accounts and a few of their walks, for tests, which are quicker with what they make themselves. */
  smallDemonstration?: boolean;
  /** How many hills the map has; all of the demonstration hills when left out. */
  hillCount?: number;
  /** New accounts must open the link in a mail before they can sign in. */
  verifyEmail?: boolean;
  deliverMail?: (mail: Mail) => void;
  /** Apps below this version are told to update; none are when left out. */
  minVersion?: string;
}

export function createApp(options: AppOptions = {}) {
  const {
    webFolder,
    smallDemonstration = false,
    hillCount,
    verifyEmail = false,
    deliverMail = () => {},
    minVersion = '1.0.0',
  } = options;
  const database = openDatabase(options.database ?? ':memory:');
  const requireUser = requireUserOf(database);
  const core: Core = {
    database,
    requireUser,
    welcomeVisitors: welcomeVisitorsOf(requireUser),
    catalogue: once(() => catalogueOf(hillCount)),
    deliverMail,
  };

  const app = new Hono<Env>();
  app.onError(replyToError);
  app.use(async (context, next) => {
    await next();
    // SQLite in the browser shares memory between threads, which only isolated pages may. A sign-in page in a window
    // of its own needs the same, or it loses the page that opened it.
    context.header('Cross-Origin-Opener-Policy', 'same-origin');
    context.header('Cross-Origin-Embedder-Policy', 'credentialless');
  });
  // All hills are 9 MB: on a weak line they would come too late for the app, which gives up after half a minute.
  app.use('/api/*', compress());
  app.use(
    bodyLimit({
      maxSize: MAX_BODY_BYTES,
      onError: () => {
        throw new Refusal(413, 'This is too large to send.');
      },
    }),
  );

  registerFaults(app);
  registerAccounts(app, { ...core, verifyEmail });
  prepareRepeats(database);
  registerUploads(app, core);
  registerPictures(app, core);
  registerActivities(app, core);
  registerCommunity(app, core);
  registerHills(app, core);
  registerGuides(app, core);
  registerWeather(app, core);
  registerRecording(app, core);
  registerImports(app, core);
  registerNotifications(app, core);
  registerMessages(app, core);
  registerFeedback(app, core);
  registerForum(app, core);
  registerMaps(app, core);
  registerRoutes(app, core);
  registerUpdates(app, { minVersion });
  registerLegal(app);
  indexReferences(database);
  addDemonstration(database, smallDemonstration);

  app.all('/api/*', (context) => context.json({ error: 'There is nothing at this address.' }, 404));
  if (webFolder) servePages(app, webFolder);
  return Object.assign(app, { database, close: () => database.close() });
}
