import { messageOf } from '@/lib/messageOf';
import { build } from '@/platform/build';
import { packageInstaller } from '@/platform/packageInstaller';
import type { InstallRequest } from '@/platform/packageInstaller.types';
import { systemSettings } from '@/platform/systemSettings';

const VIEW = 'android.intent.action.VIEW';
const INSTALL = 'android.intent.action.INSTALL_PACKAGE';
const DEFAULT = 'android.intent.category.DEFAULT';
const BROWSABLE = 'android.intent.category.BROWSABLE';
const TYPE = 'application/vnd.android.package-archive';
const GOOGLE_INSTALLER = {
  packageName: 'com.google.android.packageinstaller',
  className: 'com.android.packageinstaller.InstallStart',
};

/** FLAG_ACTIVITY_NEW_TASK, and FLAG_GRANT_READ_URI_PERMISSION for the package. */
const INSTALLER_INTENT_FLAGS = 0x10000001;

interface InstallerCandidate extends Omit<InstallRequest, 'flags'> {
  /** Names this variant in error messages. */
  label: string;
}

/** Phone makers' installers respond to different requests. The first one that opens is used. */
const CANDIDATES: InstallerCandidate[] = [
  {
    label: 'view-uri-installstart-google-type',
    action: VIEW,
    category: DEFAULT,
    ...GOOGLE_INSTALLER,
    type: TYPE,
  },
  { label: 'view-uri-installstart-google-no-type', action: VIEW, category: DEFAULT, ...GOOGLE_INSTALLER },
  { label: 'install-package-type', action: INSTALL, category: DEFAULT, type: TYPE },
  { label: 'install-package-no-type', action: INSTALL, category: DEFAULT },
  { label: 'install-package-no-category-type', action: INSTALL, type: TYPE },
  { label: 'install-package-installstart-google-type', action: INSTALL, ...GOOGLE_INSTALLER, type: TYPE },
  { label: 'install-package-installstart-google-no-type', action: INSTALL, ...GOOGLE_INSTALLER },
  { label: 'view-uri-type', action: VIEW, type: TYPE },
  { label: 'view-uri-no-type', action: VIEW, category: DEFAULT },
  { label: 'view-uri-no-category', action: VIEW },
  { label: 'view-uri-type-browsable', action: VIEW, category: BROWSABLE, type: TYPE },
  { label: 'view-uri-no-type-browsable', action: VIEW, category: BROWSABLE },
];

/** Error messages that mean that Android doesn't let the app open this installer. */
const BLOCKED = /not exported|Permission Denial|Unable to find explicit activity class/i;

/** Opens Android's installer for a downloaded package. If no variant opens, rejects with all the reasons. */
export async function launchApkInstaller(fileUri: string): Promise<void> {
  const contentUri = await packageInstaller.share(fileUri).catch(() => {
    throw new Error('Could not create a secure APK content URI for installation.');
  });
  const failures: string[] = [];
  for (const { label, ...request } of CANDIDATES) {
    try {
      return await packageInstaller.start(contentUri, { ...request, flags: INSTALLER_INTENT_FLAGS });
    } catch (error) {
      const message = messageOf(error);
      failures.push(`${BLOCKED.test(message) ? 'INSTALLER_BLOCKED|' : ''}${label} content-uri: ${message}`);
    }
  }
  throw new Error(`Could not open install prompt. ${failures.join(' | ')}`);
}

/** Opens the settings page where the user can allow this app to install packages. Rejects if none opens. */
export const openUnknownAppSourcesSettings = () =>
  packageInstaller.openPermission(build.applicationId).catch(() => systemSettings.openApp());
