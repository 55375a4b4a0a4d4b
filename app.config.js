const { existsSync } = require('node:fs');
const { join } = require('node:path');

/** Without it an Android phone gets no push notifications. */
const FIREBASE = './google-services.json';

module.exports = ({ config, projectRoot }) => ({
  ...config,
  android: {
    ...config.android,
    // A store brings the updates itself, and takes no app that asks to install others.
    ...(process.env.EXPO_PUBLIC_DISTRIBUTION === 'store' && { permissions: [] }),
    ...(existsSync(join(projectRoot, FIREBASE)) && { googleServicesFile: FIREBASE }),
  },
});
