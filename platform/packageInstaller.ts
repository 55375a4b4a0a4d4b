import { getContentUriAsync } from 'expo-file-system/legacy';
import { ActivityAction, startActivityAsync } from 'expo-intent-launcher';
import type { PackageInstaller } from './packageInstaller.types';

export const packageInstaller = {
  share: (fileUri) => getContentUriAsync(fileUri),
  start: async (contentUri, { action, ...request }) =>
    void (await startActivityAsync(action, { data: contentUri, ...request })),
  openPermission: async (applicationId) =>
    void (await startActivityAsync(ActivityAction.MANAGE_UNKNOWN_APP_SOURCES, {
      data: `package:${applicationId}`,
    })),
} satisfies PackageInstaller;
