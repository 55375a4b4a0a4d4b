import { Hono } from 'hono';
import { bodyLimit } from 'hono/body-limit';
import { compress } from 'hono/compress';
import { registerAccounts } from './accounts';
import { allowVisitorsOf, requireUserOf } from './accounts/sessions';
import { registerActivities } from './activities';
import { serveBundler } from './bundler';
import { registerCommunity } from './community';
import { indexReferences, openDatabase } from './core/database';
import { registerFaults } from './core/faults';
import { type Core, type Env, type Mail, Refusal, replyToError } from './core/http';
import { prepareIdempotency } from './core/idempotency';
import { registerUploads } from './core/uploads';
import { lazy } from './country/data';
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

/** The largest activity file has 50 MB, and the form around it needs some room. */
const MAX_BODY_BYTES = 52 * 1024 * 1024;

export interface AppOptions {
  /** Path of the SQLite file. Without it, the database is in memory. */
  database?: string;
  /** Folder of the built app. It is served at every address that the service doesn't use itself. */
  webFolder?: string;
  /** Address of a running bundler. It serves the app instead of a folder. */
  bundler?: string;
  /** Adds only the accounts and a few walks. Tests use this: they start faster and create their own data. */
  smallDemonstration?: boolean;
  /** How many hills the map has. Without it, the map has all known hills. */
  hillCount?: number;
  /** New users must open the link in a mail before they can sign in. */
  verifyEmail?: boolean;
  deliverMail?: (mail: Mail) => void;
  /** Older versions of the app are told to update. */
  minVersion?: string;
}

export function createApp(options: AppOptions = {}) {
  const {
    webFolder,
    bundler,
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
    allowVisitors: allowVisitorsOf(requireUser),
    catalogue: lazy(() => catalogueOf(hillCount)),
    deliverMail,
  };

  const app = new Hono<Env>();
  app.onError(replyToError);
  app.use(async (context, next) => {
    await next();
    // These headers isolate the page. Without them, SQLite in the browser can't share memory between threads.
    // The practice sign-in page opens in its own window and needs them too, or it loses its connection to the
    // app's page.
    context.header('Cross-Origin-Opener-Policy', 'same-origin');
    context.header('Cross-Origin-Embedder-Policy', 'credentialless');
  });
  // The hill catalogue has up to 9 MB. Uncompressed, it takes too long on a slow connection.
  for (const path of ['/api/*', '/fells.geojson']) app.use(path, compress());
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
  prepareIdempotency(database);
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
  if (bundler) serveBundler(app, bundler);
  return Object.assign(app, { database, close: () => database.close() });
}
