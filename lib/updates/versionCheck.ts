import { createStore } from 'zustand/vanilla';
import { apiRequest } from '@/lib/api/client';
import { isObject } from '@/lib/api/read';
import { build } from '@/platform/build';
import { codeUpdates } from '@/platform/updates';
import { forgetDeferral, MAX_DEFERRAL_COUNT, readDeferral, recordDeferral } from './deferral';
import { semverLt } from './semverLt';
import { distribution, installsPackages, updateAddress } from './updateAddress';

const VERSION_CHECK_TIMEOUT_MS = 5000;
const BUILD_CONTEXT = 'release';

/** The result of the last check. */
interface VersionCheckState {
  /** The installed version is too old to be used. */
  updateRequired: boolean;
  minVersion: string;
  updateUrl: string;
  /** The new version can be downloaded and installed from inside the app. */
  supportsInAppInstall: boolean;
  inAppInstallHint: string | null;
  canDeferUpdate: boolean;
  deferCount: number;
}

export interface VersionCheckResult {
  updateRequired: boolean;
  /** Why the check failed, as text for the user. */
  error?: string;
}

const SUPERSEDED: VersionCheckResult = {
  updateRequired: true,
  error: 'A newer update check is still running. Please wait a moment and try again.',
};

function requestAppVersion() {
  const query = new URLSearchParams({
    buildContext: BUILD_CONTEXT,
    platform: build.system,
    appVersion: build.version,
    distribution,
  });
  const channel = codeUpdates.channel();
  if (channel) query.set('updateChannel', channel);
  return apiRequest(`/app-version?${query}`, {
    headers: {
      'x-scarrowden-build-context': BUILD_CONTEXT,
      'x-scarrowden-platform': build.system,
      'x-scarrowden-app-version': build.version,
      'x-scarrowden-distribution': distribution,
    },
    timeoutMs: VERSION_CHECK_TIMEOUT_MS,
    redirectOnUnauthorized: false,
    throwOnHttpError: false,
  });
}

/** Reads the service's rules about versions and adapts them to this kind of build. */
function readPolicy(reply: unknown) {
  if (!isObject(reply)) throw new TypeError('The version policy is no object.');
  const minVersion = reply.minVersion ?? '1.0.0';
  if (typeof minVersion !== 'string') throw new TypeError('The lowest version is no text.');
  const hint = reply.inAppInstallHint;
  return {
    minVersion,
    updateUrl: updateAddress(reply.updateUrl) ?? '',
    supportsInAppInstall: installsPackages && reply.supportsInAppInstall !== false,
    inAppInstallHint: typeof hint === 'string' && hint.trim() ? hint : null,
  };
}

export function createVersionCheck() {
  const store = createStore<VersionCheckState>(() => ({
    updateRequired: false,
    minVersion: '1.0.0',
    updateUrl: updateAddress(undefined) ?? '',
    supportsInAppInstall: installsPackages,
    inAppInstallHint: null,
    canDeferUpdate: false,
    deferCount: 0,
  }));

  // Only the newest check may change the state. A deferral makes all earlier checks outdated.
  let newest = 0;
  let isDeferring = false;

  /** If the service can't be asked, the app stays usable, and updates install in this build's default way. */
  function giveUp(error: string, inAppInstallHint: string | null): VersionCheckResult {
    store.setState({
      updateRequired: false,
      supportsInAppInstall: installsPackages,
      inAppInstallHint,
      canDeferUpdate: false,
      deferCount: 0,
    });
    return { updateRequired: false, error };
  }

  /** Asks the service whether the installed version may still be used. Never rejects. */
  async function refresh(): Promise<VersionCheckResult> {
    newest += 1;
    const check = newest;
    try {
      const reply = await requestAppVersion();
      if (check !== newest) return SUPERSEDED;
      if (!reply.ok) {
        return giveUp(
          `Could not check for update. Server returned ${reply.status}.`,
          `Could not verify the installer policy. Update ${installsPackages ? 'uses in-app install' : 'opens in browser'}.`,
        );
      }

      const policy = readPolicy(await reply.json());
      const isTooOld = semverLt(build.version, policy.minVersion) && policy.updateUrl !== '';
      const deferral = isTooOld ? await readDeferral(policy) : null;
      if (!deferral) await forgetDeferral();
      if (check !== newest) return SUPERSEDED;

      const isDeferred = deferral !== null && deferral.expiresAt > Date.now();
      const deferCount = deferral?.deferCount ?? 0;
      const updateRequired = isTooOld && !isDeferred;
      store.setState({
        ...policy,
        updateRequired,
        canDeferUpdate: updateRequired && deferCount < MAX_DEFERRAL_COUNT,
        deferCount,
      });
      return { updateRequired };
    } catch {
      if (check !== newest) return SUPERSEDED;
      return giveUp(
        'Could not check for update because the network is unavailable.',
        installsPackages ? null : 'Could not verify update policy. Update opens in browser.',
      );
    }
  }

  /** Handles "Update later". Resolves to true if the update is deferred. Never rejects. */
  async function deferUpdate(): Promise<boolean> {
    const state = store.getState();
    if (!state.canDeferUpdate || isDeferring) return false;
    isDeferring = true;
    newest += 1;
    const deferCount = await recordDeferral(state);
    isDeferring = false;
    store.setState({
      canDeferUpdate: false,
      ...(deferCount !== null && { updateRequired: false, deferCount }),
    });
    return deferCount !== null;
  }

  return {
    store,
    refresh,
    deferUpdate,
  };
}

/** The version check of the running app. */
export const versionCheck = createVersionCheck();
