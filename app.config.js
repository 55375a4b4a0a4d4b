const { existsSync } = require('node:fs');
const { join } = require('node:path');
const { AndroidConfig, withAndroidStyles } = require('expo/config-plugins');

/** Without this file, Android phones get no push notifications. */
const FIREBASE = './google-services.json';

/**
 * The app is always dark. If the phone's theme is light, Android would draw a white bar behind the navigation
 * buttons. This prevents it.
 */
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
      // Stores install updates themselves, and reject apps that ask for permission to install packages.
      ...(process.env.EXPO_PUBLIC_DISTRIBUTION === 'store' && { permissions: [] }),
      ...(existsSync(join(projectRoot, FIREBASE)) && { googleServicesFile: FIREBASE }),
    },
  });
