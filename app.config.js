const { existsSync } = require('node:fs');

const FIREBASE = './google-services.json';

/** A store brings the updates itself, and takes no app that asks to install others. */
module.exports = ({ config }) => ({
  ...config,
  android: {
    ...config.android,
    ...(process.env.EXPO_PUBLIC_DISTRIBUTION === 'store' && { permissions: [] }),
    ...(existsSync(FIREBASE) && { googleServicesFile: FIREBASE }),
  },
});
