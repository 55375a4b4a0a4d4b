import type { App } from '../core/http';

/** Tells the app the oldest version that still works. Where to get a newer one is built into the app. */
export function registerUpdates(app: App, { minVersion }: { minVersion: string }) {
  app.get('/api/mobile/app-version', (context) =>
    context.json({
      minVersion,
      inAppInstallHint:
        context.req.query('platform') === 'web' ? 'Open Scarrowden again to get the new version.' : null,
    }),
  );
}
