const { existsSync } = require('node:fs');
const { join } = require('node:path');
const { AndroidConfig, withAndroidStyles } = require('expo/config-plugins');

/** Without this file, Android phones get no push notifications. */
const FIREBASE = './google-services.json';

/** Access to all photos and videos. The phone's photo picker works without it. */
const PHOTO_LIBRARY = [
  'android.permission.READ_MEDIA_IMAGES',
  'android.permission.READ_MEDIA_VIDEO',
  'android.permission.READ_MEDIA_VISUAL_USER_SELECTED',
];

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
      // Stores install updates themselves, and reject apps that ask for permission to install packages. They
      // accept access to the photo library only from apps that can't do without it.
      ...(process.env.EXPO_PUBLIC_DISTRIBUTION === 'store' && {
        permissions: [],
        blockedPermissions: [...config.android.blockedPermissions, ...PHOTO_LIBRARY],
      }),
      ...(existsSync(join(projectRoot, FIREBASE)) && { googleServicesFile: FIREBASE }),
    },
  });
