const { existsSync } = require('node:fs');
const { join } = require('node:path');
const { AndroidConfig, withAndroidStyles } = require('expo/config-plugins');

/** Without it an Android phone gets no push notifications. */
const FIREBASE = './google-services.json';

/** Under the dark app, Android would lay a white bar behind the three buttons of a phone in a light theme. */
const withPlainNavigationBar = (config) =>
  withAndroidStyles(config, (styles) => {
    const parent = AndroidConfig.Styles.getAppThemeGroup();
    const item = { parent, name: 'android:enforceNavigationBarContrast', value: 'false', add: true };
    styles.modResults = AndroidConfig.Styles.assignStylesValue(styles.modResults, item);
    return styles;
  });

module.exports = ({ config, projectRoot }) =>
  withPlainNavigationBar({
    ...config,
    android: {
      ...config.android,
      // A store brings the updates itself, and takes no app that asks to install others.
      ...(process.env.EXPO_PUBLIC_DISTRIBUTION === 'store' && { permissions: [] }),
      ...(existsSync(join(projectRoot, FIREBASE)) && { googleServicesFile: FIREBASE }),
    },
  });
