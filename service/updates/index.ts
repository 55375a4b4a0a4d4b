import type { App } from '../core/http';

/** Tells every build which version it needs at least. Where it gets a new one, the builds know themselves. */
export function registerUpdates(app: App, { minVersion }: { minVersion: string }) {
  app.get('/api/mobile/app-version', (context) =>
    context.json({
      minVersion,
      inAppInstallHint:
        context.req.query('platform') === 'web' ? 'Open Scarrowden again to get the new version.' : null,
    }),
  );
}
