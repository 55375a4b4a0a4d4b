import { createStore } from 'zustand/vanilla';
import { singleFlight, withTimeout } from '@/lib/async';
import { readStored } from '@/lib/storage/accountKeys';
import { appState } from '@/platform/appState';
import { links } from '@/platform/links';
import { secureStore } from '@/platform/secureStore';
import { launchApkInstaller, openUnknownAppSourcesSettings } from './apkInstaller';
import {
  downloadUpdateApk,
  getDownloadedApkUri,
  isDownloadedApkCached,
  type UpdateDownloadProgress,
} from './updatePackage';
import { BLOCKED_MESSAGE, downloadFailure, launchFailure } from './updateTexts';
import type { VersionCheckResult } from './versionCheck';

/** The address of the update that was downloaded, and of the one that Android refused to install. */
const PENDING_KEY = 'scarrowden_update_pending_url';
const BLOCKED_KEY = 'scarrowden_update_inapp_blocked_url';

const INSTALLER_LAUNCH_WATCHDOG_MS = 1400;

type UpdateModalPhase = 'idle' | 'downloading' | 'installer' | 'permission' | 'error' | 'checking';

export interface UpdateFlowState extends UpdateDownloadProgress {
  phase: UpdateModalPhase;
  /** Tells the user about the last step. */
  message: string | null;
  /** The downloaded package, ready to be installed. */
  packageUri: string | null;
  isBusy: boolean;
  isLaunching: boolean;
}

interface RequiredUpdate {
  updateUrl: string;
  supportsInAppInstall: boolean;
  inAppInstallHint: string | null;
  onRecheck: () => Promise<VersionCheckResult>;
  onDeferUpdate: () => Promise<boolean>;
}

const mark = (key: string, url: string) => secureStore.set(key, url).catch(() => {});
const unmark = (key: string) => secureStore.remove(key).catch(() => {});

/** Tells whether another screen has opened: `left` resolves as soon as the app is no longer in front. */
function watchLeaving() {
  let stop = () => {};
  const left = new Promise<true>((resolve) => {
    stop = appState.subscribe((state) => {
      if (state === 'background' || state === 'inactive') resolve(true);
    });
  });
  return { left, stop };
}

/** The steps of one required update. A new address or a new way to install needs a new flow. */
export function createUpdateFlow(update: RequiredUpdate) {
  const { updateUrl, supportsInAppInstall, inAppInstallHint, onRecheck, onDeferUpdate } = update;
  const store = createStore<UpdateFlowState>(() => ({
    phase: supportsInAppInstall ? 'idle' : 'error',
    message: supportsInAppInstall
      ? null
      : (inAppInstallHint ?? 'In-app installer is disabled for this build. Open the update in your browser.'),
    writtenBytes: 0,
    totalBytes: 0,
    packageUri: null,
    isBusy: false,
    isLaunching: false,
  }));
  const closing = new AbortController();
  const { signal } = closing;
  const show = (part: Partial<UpdateFlowState>) => store.setState(part);

  /** One action at a time. */
  async function act(work: () => Promise<void>) {
    if (store.getState().isBusy) return;
    show({ isBusy: true, message: null });
    await work();
    show({ isBusy: false });
  }

  /** Continues where an earlier flow for the same address stopped. */
  async function resume() {
    if (!supportsInAppInstall) return;
    await act(async () => {
      const [pending, blocked] = await Promise.all([readStored(PENDING_KEY), readStored(BLOCKED_KEY)]);
      if (blocked === updateUrl) show({ message: BLOCKED_MESSAGE });
      if (pending !== updateUrl) return;
      const isThere = await isDownloadedApkCached().catch(() => false);
      show({ phase: 'installer', packageUri: isThere ? getDownloadedApkUri() : null });
    });
  }

  const download = () =>
    act(async () => {
      show({ phase: 'downloading', packageUri: null, writtenBytes: 0, totalBytes: 0 });
      // Until the download is complete, the file must not count as an installable package.
      await unmark(PENDING_KEY);
      try {
        const packageUri = await downloadUpdateApk(updateUrl, show, signal);
        if (signal.aborted) return;
        await mark(PENDING_KEY, updateUrl);
        show({ phase: 'installer', packageUri });
      } catch (error) {
        show(downloadFailure(error));
      }
    });

  const install = () =>
    act(async () => {
      const { packageUri } = store.getState();
      if (!packageUri) return;
      show({ isLaunching: true, message: 'Attempting to launch the Android installer…' });
      const { left, stop } = watchLeaving();
      const hasLeft = withTimeout(left, INSTALLER_LAUNCH_WATCHDOG_MS, false);
      void hasLeft.then((isGone) => {
        if (isGone || !store.getState().isLaunching) return;
        show({ phase: 'error', message: 'No install screen appeared after attempting launch.' });
      });
      try {
        await launchApkInstaller(packageUri);
        // Android reports success at once, a moment before the installer covers the app.
        const isShown = await withTimeout(left, INSTALLER_LAUNCH_WATCHDOG_MS, false);
        show(
          isShown
            ? { phase: 'installer', message: null }
            : {
                phase: 'error',
                message:
                  'No install screen appeared from the app. Use the browser fallback to complete installation.',
              },
        );
      } catch (error) {
        const { isBlocked, ...failure } = launchFailure(error);
        if (isBlocked) await mark(BLOCKED_KEY, updateUrl);
        show(failure);
      }
      stop();
      show({ isLaunching: false });
    });

  const allowInstalls = () =>
    act(async () => {
      try {
        await openUnknownAppSourcesSettings();
        show({
          phase: store.getState().packageUri ? 'installer' : 'idle',
          message: 'Allow Scarrowden to install unknown apps, then return here and tap Install update.',
        });
      } catch {
        show({
          message:
            'Could not open Android settings. Open Settings → Apps → Scarrowden and allow installs from this app.',
        });
      }
    });

  const recheck = () =>
    act(async () => {
      show({ phase: 'checking' });
      const { updateRequired, error } = await onRecheck();
      await unmark(BLOCKED_KEY);
      if (updateRequired) {
        show({ phase: 'installer', message: error ?? 'Could not confirm the update was installed yet.' });
      } else {
        await unmark(PENDING_KEY);
        show({ phase: 'idle', packageUri: null });
      }
    });

  const defer = () =>
    act(async () => {
      if (await onDeferUpdate()) return;
      show({
        message: 'Could not defer this update right now. You may need to update before continuing.',
      });
    });

  const openInBrowser = singleFlight(async () => {
    try {
      await links.open(updateUrl);
      show({ message: store.getState().message ?? 'Opening update link in your browser.' });
    } catch {
      show({
        message: `Could not open a browser from Scarrowden. Copy this URL and open it manually: ${updateUrl}`,
      });
    }
  });

  return {
    store,
    resume,
    download,
    install,
    allowInstalls,
    recheck,
    defer,
    openInBrowser,
    /** Cancels a running download. */
    close: () => closing.abort(),
  };
}

export type UpdateFlow = ReturnType<typeof createUpdateFlow>;
