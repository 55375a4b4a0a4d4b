/** A store brings the updates itself, and takes no app that asks to install others. */
module.exports = ({ config }) =>
  process.env.EXPO_PUBLIC_DISTRIBUTION === 'store'
    ? { ...config, android: { ...config.android, permissions: [] } }
    : config;
