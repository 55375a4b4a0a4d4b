import { onSessionRefused, pollWhileUnreachable } from '@/lib/api/client';
import { onConnectionRestored } from '@/lib/api/connection';
import { singleFlight } from '@/lib/async';
import { isMutedConversationNotification } from '@/lib/messages/muting';
import { launchRoute } from '@/lib/navigation/launch';
import { syncBadge } from '@/lib/notifications/badge';
import { handleNotificationTaps, readOpeningTap } from '@/lib/notifications/taps';
import { recordingRecoveryStatus } from '@/lib/recording/recovery';
import { connectAccountServices } from '@/lib/session/accountServices';
import { sessionStore } from '@/lib/session/currentSession';
import { onAccountChange } from '@/lib/session/onAccountChange';
import { registerPushToken } from '@/lib/session/pushToken';
import { endRefusedSession, isWalkBeingRecorded } from '@/lib/session/session';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { versionCheck } from '@/lib/updates/versionCheck';
import { appState } from '@/platform/appState';
import { links } from '@/platform/links';
import { renderListsWhileScrolling } from '@/platform/listRendering';
import { navigation } from '@/platform/navigation';
import { notifications } from '@/platform/notifications';
import { askBeforeBack, reloadOnSessionChange } from '@/platform/pageClose';
import { enablePressKeys } from '@/platform/pressKeys';
import { startServiceWorker } from '@/platform/serviceWorker';
import { share } from '@/platform/share';
import { splash } from '@/platform/splash';
import { codeUpdates } from '@/platform/updates';
import { scrollPageFromMargins } from '@/platform/wheel';
import { locationStore, subscribeRecordingSession } from '@/tasks/locationStore';
import { publishRecordingHeartbeat } from '@/tasks/recordingDiagnostics';
import { startRecordingRecovery } from '@/tasks/recordingPersistence';

const HEARTBEAT_MS = 15_000;

const ignore = () => {};

/** Everything that must be set up before the first screen is rendered. */
export function prepareApp() {
  renderListsWhileScrolling();
  onSessionRefused(endRefusedSession);
  connectAccountServices({
    recording: async () => (await import('@/tasks/accountRecording')).accountRecording,
    offlineDownloads: async () => {
      const [{ pauseOfflineHills }, { offlineMapDownloads }] = await Promise.all([
        import('@/lib/offline/offlineHills'),
        import('@/lib/offline/offlineMapDownloads'),
      ]);
      return {
        pauseOfflineHills,
        resetForAccountChange: () => offlineMapDownloads.resetForAccountChange(),
        hasAreas: offlineMapDownloads.hasAreas,
      };
    },
  });
  enablePressKeys();
  scrollPageFromMargins();
  askBeforeBack();
  // A tab that is recording a walk restarts only after it, since that would interrupt the recording.
  reloadOnSessionChange(async () => !(await isWalkBeingRecorded()));
  // The last account's data must not stay on the phone in files that it has shared, such as its export.
  onAccountChange(() => void share.forgetFiles().catch(ignore));
  splash.hold().catch(ignore);
  notifications.presentWith(async ({ data, title }) => {
    const isHeard = !(await isMutedConversationNotification(data, title));
    return { banner: isHeard, list: isHeard, sound: isHeard, badge: true };
  });
  notifications
    .setChannel({
      id: 'default',
      name: 'Scarrowden',
      importance: 'high',
      vibrationPattern: [0, 250, 250, 250],
      lightColor: '#5d7a52',
      sound: 'default',
    })
    .catch(ignore);
}

/** Runs the work now, and again whenever the app returns to the foreground. */
function whileActive(work: () => void) {
  work();
  return appState.subscribe((state) => {
    if (state === 'active') work();
  });
}

function sendHeartbeats() {
  const timer = setInterval(() => {
    if (!locationStore.isRecording) return;
    publishRecordingHeartbeat({
      heartbeatSource: 'app-runtime',
      appState: appState.current(),
      lastNativeCallbackMs: locationStore.lastLocationTimeMs,
      lastAcceptedFixMs: locationStore.lastAcceptedLocationTimeMs,
    });
  }, HEARTBEAT_MS);
  return () => clearInterval(timer);
}

/** Continues a recording that was restored from disk. Loading the module is enough, on any screen. */
function resumeRecording() {
  const resume = () => {
    if (locationStore.isRecording) import('@/tasks/recordingFlow').catch(ignore);
  };
  resume();
  return subscribeRecordingSession(resume);
}

/**
 * Brings back a walk whose save was postponed. The recovery at the start does so, too, but there may have been no
 * signal then, and the app may stay open for days.
 */
function restorePostponedWalk() {
  import('@/tasks/recordingFlow').then(({ recordingFlow }) => recordingFlow.restorePostponed(), ignore);
}

async function hydrateOfflineMaps() {
  if (!(await readSessionToken())) return;
  const { offlineMapDownloads } = await import('@/lib/offline/offlineMapDownloads');
  await offlineMapDownloads.hydrate();
}

/** Retries the photos that were added to activities and haven't been uploaded yet. */
const sendPendingPhotos = singleFlight(async () => {
  await startRecordingRecovery();
  // During a walk, leave the weak signal to the map, and save the battery.
  if (locationStore.isRecording) return;
  const { retryPendingPhotos } = await import('@/lib/activities/pendingPhotos');
  await retryPendingPhotos();
});

/** If the app crashed during the last map download, this reports it to the service. */
async function reportCrashedDownload() {
  const token = await readSessionToken();
  if (!token) return;
  const { flushOfflineMapCrashDiagnostic } = await import('@/lib/offline/diagnostics');
  await flushOfflineMapCrashDiagnostic(token);
}

async function moveOldRouteDraft() {
  const { migrateLegacyRoutePlannerDraftAtLaunch } = await import('@/lib/routes/plannerDraft');
  await migrateLegacyRoutePlannerDraftAtLaunch();
}

/**
 * The phone may close the screens but keep the app running. When they open again, the result of the first
 * recovery is out of date, so this reads the current state.
 */
const recordingNow = () => startRecordingRecovery().then(() => recordingRecoveryStatus(locationStore));

async function openFirstScreen(wasTapped: Promise<boolean>) {
  const token = await readSessionToken();
  if (links.isAtStart()) {
    const [link, openedByNotification] = await Promise.all([links.opening().catch(() => null), wasTapped]);
    const route = await launchRoute({ token, link, openedByNotification, recovery: recordingNow });
    if (route && token) navigation.replace(route);
    // The tabs may have opened the sign-in screen already. `backTo` doesn't open it twice.
    else if (route) navigation.backTo(route);
  }
  if (token) await registerPushToken(token);
}

async function checkUpdate() {
  if (!codeUpdates.isEnabled()) return;
  // Restoring an unfinished walk comes first. A download must not slow it down.
  await startRecordingRecovery();
  if (await codeUpdates.isAvailable()) await codeUpdates.fetch();
}

/** Starts everything that runs while the app has screens. Returns a function that stops it. */
export function runApp(): () => void {
  const openingTap = readOpeningTap();
  const stops = [
    whileActive(() => void versionCheck.refresh()),
    pollWhileUnreachable(),
    sendHeartbeats(),
    resumeRecording(),
    appState.subscribe((state) => {
      if (state === 'active') restorePostponedWalk();
    }),
    onConnectionRestored(restorePostponedWalk),
    whileActive(() => hydrateOfflineMaps().catch(ignore)),
    whileActive(() => sendPendingPhotos().catch(ignore)),
    onConnectionRestored(() => sendPendingPhotos().catch(ignore)),
    sessionStore.subscribe(({ session }, before) => {
      if (session && session.token !== before.session?.token) sendPendingPhotos().catch(ignore);
    }),
    syncBadge(),
    handleNotificationTaps(openingTap),
  ];
  moveOldRouteDraft().catch(ignore);
  reportCrashedDownload().catch(ignore);
  openFirstScreen(openingTap.then((tap) => tap !== null)).catch(ignore);
  checkUpdate().catch(ignore);
  startServiceWorker().catch(ignore);
  return () => {
    for (const stop of stops) stop();
  };
}
