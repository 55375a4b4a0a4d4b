import { messageOf } from '@/lib/messageOf';
import { countWithNoun } from '@/lib/ui/format';
import { MAX_DEFERRAL_COUNT, UPDATE_DEFERRAL_INTERVALS_MS } from './deferral';
import type { UpdateDownloadProgress } from './updatePackage';

function durationText(ms: number): string {
  if (ms <= 0) return 'a few minutes';
  const minutes = Math.round(Math.max(1, ms / 60_000));
  if (minutes < 60) return countWithNoun(minutes, 'minute');
  const hours = Math.round(minutes / 60);
  return hours < 24 ? countWithNoun(hours, 'hour') : countWithNoun(Math.round(hours / 24), 'day');
}

export function deferralNote(canDeferUpdate: boolean, deferCount: number): string {
  if (canDeferUpdate) {
    const duration = durationText(UPDATE_DEFERRAL_INTERVALS_MS[deferCount]!);
    return `Update later is available (${deferCount + 1}/${MAX_DEFERRAL_COUNT}), for about ${duration}.`;
  }
  return deferCount >= MAX_DEFERRAL_COUNT
    ? 'You have already used the maximum deferrals for this required update.'
    : 'Update is required to continue. Install now or use the browser link.';
}

const megabytes = (bytes: number) => (bytes / 1024 / 1024).toFixed(1);

export function progressTexts({ writtenBytes, totalBytes }: UpdateDownloadProgress) {
  if (totalBytes > 0) {
    const percent = Math.min(100, Math.round((writtenBytes / totalBytes) * 100));
    return { percent, size: `${megabytes(writtenBytes)} / ${megabytes(totalBytes)} MB` };
  }
  return { percent: 0, size: writtenBytes > 0 ? `${megabytes(writtenBytes)} MB` : 'Preparing download…' };
}

// The phone reports a failed download or installation only as text, so the app has to search that text.

const NEEDS_PERMISSION = /unknown sources|install unknown apps|permission/i;

const DOWNLOAD_FAILURES: [RegExp, string][] = [
  [/cancel/i, 'The update download was cancelled. Tap below to try again.'],
  [/empty/i, 'The downloaded update was incomplete. Tap below to download it again.'],
  [
    /network|time out|timed out|timeout|connection|offline/i,
    'The update could not be downloaded. Check your connection and try again.',
  ],
  [
    /latest Scarrowden update|in-app updates/i,
    'This version cannot install updates inside the app. Use the browser option below.',
  ],
];

const updateDownloadErrorMessage = (error: unknown): string =>
  DOWNLOAD_FAILURES.find(([pattern]) => pattern.test(messageOf(error)))?.[1] ??
  'Scarrowden could not prepare the update. Please try again or use the browser option below.';

interface UpdateFailure {
  /** The step that the user continues from. "permission" has a button to the phone's settings. */
  phase: 'error' | 'installer' | 'permission';
  message: string;
  /** Android doesn't let this app open the installer, so another try won't help. */
  isBlocked?: boolean;
}

export const downloadFailure = (error: unknown): UpdateFailure =>
  NEEDS_PERMISSION.test(messageOf(error))
    ? {
        phase: 'permission',
        message:
          'Android needs permission to install this Scarrowden update. Open app settings below, allow installs, then return and try again.',
      }
    : { phase: 'error', message: updateDownloadErrorMessage(error) };

export const BLOCKED_MESSAGE =
  'Android blocked the in-app installer on this device. Use the browser install option instead.';

const TRY_AGAIN = 'Try again, or open app settings and allow Scarrowden to install unknown apps.';

const NO_SCREEN = /No Activity found|ActivityNotFoundException/i;
const OTHER_CERTIFICATE = /signature mismatch|update incompatible|INSTALL_FAILED_UPDATE_INCOMPATIBLE/i;
const KEPT_OUT = /INSTALLER_BLOCKED|not exported|Permission Denial|Unable to find explicit activity class/i;

export function launchFailure(error: unknown): UpdateFailure {
  const text = messageOf(error);
  const hasNoScreen = NO_SCREEN.test(text);
  const hasOtherCertificate = OTHER_CERTIFICATE.test(text);
  if (hasNoScreen || hasOtherCertificate || KEPT_OUT.test(text)) {
    const advice = hasNoScreen
      ? 'No Android install prompt was opened. If this is a security warning from Android, open the app settings and allow Scarrowden to install unknown apps.'
      : TRY_AGAIN;
    const certificate = hasOtherCertificate
      ? ' This APK appears to be signed with a different certificate to your installed app. If this keeps happening, uninstall Scarrowden and reinstall directly from the update URL. Uninstalling deletes activities that you have not saved yet.'
      : '';
    return { phase: 'error', message: `${BLOCKED_MESSAGE} ${advice}${certificate}`, isBlocked: true };
  }
  if (/already started/i.test(text)) {
    return {
      phase: 'installer',
      message:
        'Install screen is already open. If needed, return there and tap Install, or try again after that screen closes.',
    };
  }
  if (NEEDS_PERMISSION.test(text)) {
    return {
      phase: 'permission',
      message:
        'Android needs permission to open the Scarrowden installer. Open app settings below, allow installs, then return and try again.',
    };
  }
  return { phase: 'error', message: `Scarrowden could not open the Android installer. ${TRY_AGAIN}` };
}
