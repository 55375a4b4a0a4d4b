import { createQueue } from '@/lib/async';
import { formatBytes } from '@/lib/ui/format';
import { notifications } from '@/platform/notifications';
import type { LocalNotification } from '@/platform/notifications.types';

const CHANNEL_ID = 'offline-map-downloads';
const PROGRESS_ID = 'scarrowden-offline-map-download';
const COMPLETION_ID = 'scarrowden-offline-map-completion';

const enqueue = createQueue();
/**
 * Counts all requests to show or remove the progress notification. A queued one to show it is skipped if another
 * request has followed.
 */
let progressRequests = 0;

export async function requestOfflineMapNotificationPermission(): Promise<boolean> {
  if ((await notifications.permission()) === 'granted') return true;
  return (await notifications.requestPermission()) === 'granted';
}

async function post(notice: Omit<LocalNotification, 'channelId'>, isWanted = () => true) {
  if ((await notifications.permission()) !== 'granted') return;
  await notifications.setChannel({
    id: CHANNEL_ID,
    name: 'Offline map downloads',
    importance: 'low',
    sound: null,
  });
  if (isWanted()) await notifications.post({ ...notice, channelId: CHANNEL_ID });
}

/**
 * Users can't swipe the progress notification away, so it must never appear after its download has ended. Updates and
 * removals therefore run in order, and outdated updates are skipped.
 */
export function showOfflineMapDownloadProgress(
  labels: string[],
  percentage: number,
  sizeBytes: number,
): Promise<void> {
  const wish = ++progressRequests;
  const [first = 'Offline map'] = labels;
  const notice = {
    id: PROGRESS_ID,
    title: labels.length > 1 ? `Downloading ${labels.length} offline maps` : `Downloading ${first}`,
    body: `${Math.round(percentage)}% complete · ${formatBytes(sizeBytes)} downloaded`,
    data: { screen: '/(tabs)/map', notificationType: 'offline_map_progress' },
    ongoing: true,
  };
  return enqueue(() => post(notice, () => wish === progressRequests));
}

export function clearOfflineMapDownloadForegroundService(): Promise<void> {
  progressRequests++;
  return enqueue(() => notifications.dismiss(PROGRESS_ID)).catch(() => {});
}

export const clearOfflineMapCompletionNotification = (): Promise<void> =>
  enqueue(() => notifications.dismiss(COMPLETION_ID)).catch(() => {});

/** Removes the progress notification and posts one that says how the downloads ended. */
export function finishOfflineMapDownload(label: string, failed = false): Promise<void> {
  void clearOfflineMapDownloadForegroundService();
  return enqueue(() =>
    post({
      id: COMPLETION_ID,
      title: failed ? 'Offline map download needs attention' : 'Offline map ready',
      body: failed
        ? `${label} could not finish downloading. Open Scarrowden to retry.`
        : `${label} is ready to use without signal.`,
      data: { screen: '/(tabs)/map', notificationType: 'offline_map_complete' },
      ongoing: false,
    }),
  );
}
