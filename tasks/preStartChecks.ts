import { createStore } from 'zustand/vanilla';
import { confirm } from '@/lib/confirm';
import { currentAccountScopedStorageKey, readStored } from '@/lib/storage/accountKeys';
import { roundHalfUp } from '@/lib/ui/format';
import { openPhoneSettings } from '@/lib/ui/phoneSettings';
import { battery } from '@/platform/battery';
import { build } from '@/platform/build';
import { dialog } from '@/platform/dialog';
import { location } from '@/platform/location';
import type { LocationPermission } from '@/platform/location.types';
import { secureStore } from '@/platform/secureStore';
import { systemSettings } from '@/platform/systemSettings';
import { hasRecordingAccuracy, locationServicesNeedAttention } from './locationSubscription';

const LOW_BATTERY = 0.2;

export type BatteryWarning = { type: 'saver' } | { type: 'low' /** Whole per cent. */; level: number };

/** What the screens show: the permissions as last read, and the sheets that wait for an answer. */
export interface StartChecks {
  foregroundGranted: boolean;
  backgroundGranted: boolean;
  backgroundModalVisible: boolean;
  /** The phone is asking the user for background location. */
  enabling: boolean;
  batteryWarning: BatteryWarning | null;
}

/** Waits for the user to answer a sheet, one question at a time. Ignores answers without a question. */
function createQuestion() {
  let resolve: ((answer: boolean) => void) | null = null;
  return {
    ask: () =>
      new Promise<boolean>((answer) => {
        resolve = answer;
      }),
    answer(given: boolean) {
      resolve?.(given);
      resolve = null;
    },
  };
}

const state = createStore<StartChecks>(() => ({
  foregroundGranted: false,
  backgroundGranted: false,
  backgroundModalVisible: false,
  enabling: false,
  batteryWarning: null,
}));
const backgroundChoice = createQuestion();
const batteryChoice = createQuestion();

const openLocationSettings = () => openPhoneSettings('Scarrowden → Location');

async function offerLocationSettings(title: string, message: string): Promise<false> {
  if (await confirm({ title, message, yes: 'Open Settings' })) void openLocationSettings();
  return false;
}

/** Android may suspend apps with the screen off. Explains this before each start until the user agrees. */
async function acceptsBatteryGuidance(): Promise<boolean> {
  if (build.system !== 'android') return true;
  const key = await currentAccountScopedStorageKey('recording-battery-guidance-seen');
  await secureStore.remove('recording_battery_guidance_seen').catch(() => {});
  if (key && (await readStored(key))) return true;
  const answer = await dialog.ask(
    'Allow reliable background recording',
    'Some Android phones restrict GPS after the screen locks. Set Scarrowden to Unrestricted or Not optimised in battery settings for dependable long recordings.',
    [
      { answer: 'cancel', text: 'Cancel', style: 'cancel' },
      { answer: 'continue', text: 'Continue' },
      { answer: 'settings', text: 'Open battery settings' },
    ],
  );
  if (answer !== 'continue' && answer !== 'settings') return false;
  if (answer === 'settings') {
    try {
      await systemSettings.openBattery();
    } catch {
      void dialog.tell(
        'Could not open battery settings',
        'Open your phone Settings and set Scarrowden battery use to Unrestricted or Not optimised. Recording has not started.',
      );
      return false;
    }
  }
  if (key) await secureStore.set(key, '1').catch(() => {});
  return true;
}

async function findBatteryWarning(): Promise<BatteryWarning | null> {
  const { level, isChargingOrFull, isSaving } = await battery.powerState();
  if (isSaving) return { type: 'saver' };
  const isLow = level >= 0 && level < LOW_BATTERY && !isChargingOrFull;
  return isLow ? { type: 'low', level: roundHalfUp(level * 100) } : null;
}

async function checkBatteryBeforeRecord(): Promise<boolean> {
  try {
    if (!(await acceptsBatteryGuidance())) return false;
    const batteryWarning = await findBatteryWarning();
    if (!batteryWarning) return true;
    state.setState({ batteryWarning });
    return await batteryChoice.ask();
  } catch {
    // If the battery's state can't be read, the user may still record.
    return true;
  }
}

async function hasPreciseLocation(): Promise<boolean> {
  const keep = (permission: LocationPermission) => {
    state.setState({ foregroundGranted: permission.granted });
    return permission;
  };
  let permission = await location.permission();
  // Only a request shows whether the phone still asks: the user may have chosen "Ask every time" in its settings.
  if (!permission.granted) permission = await location.requestPermission();
  if (!keep(permission).granted) {
    return offerLocationSettings(
      'Location required',
      'Scarrowden cannot record a route without location access. Allow location while using Scarrowden, then try again.',
    );
  }
  if (hasRecordingAccuracy(permission)) return true;
  const answer = await dialog.ask(
    'Precise location required',
    'Approximate location can be kilometres away and cannot produce a safe route. Choose Precise in the next location prompt.',
    [
      { answer: 'cancel', text: 'Cancel', style: 'cancel' },
      { answer: 'settings', text: 'Open Settings' },
      { answer: 'precise', text: 'Choose Precise' },
    ],
  );
  if (answer === 'settings') void openLocationSettings();
  if (answer !== 'precise') return false;
  if (hasRecordingAccuracy(keep(await location.requestPermission()))) return true;
  return offerLocationSettings(
    'Precise location still off',
    'Open Scarrowden’s Location settings, enable Precise location, then start the activity again.',
  );
}

async function areLocationServicesOn(): Promise<boolean> {
  const isEnabled = await location.servicesEnabled().catch(() => null);
  if (!locationServicesNeedAttention(isEnabled)) return true;
  await location.enableNetworkProvider().catch(() => {});
  return location.servicesEnabled().catch(() => false);
}

async function readBackgroundPermission(): Promise<boolean> {
  if (!location.isBackgroundAvailable) return false;
  const permission = await location.backgroundPermission().catch(() => null);
  const backgroundGranted = permission?.granted ?? false;
  state.setState({ backgroundGranted });
  return backgroundGranted;
}

function resolveBackgroundLocationChoice(allowed: boolean) {
  state.setState({ backgroundModalVisible: false, enabling: false });
  backgroundChoice.answer(allowed);
}

function answerBatteryWarning(goesOn: boolean) {
  state.setState({ batteryWarning: null });
  batteryChoice.answer(goesOn);
}

/** Checks that everything is ready for a recording, and helps the user to fix what isn't. */
export const preStartChecks = {
  state,
  openLocationSettings,
  checkBatteryBeforeRecord,

  /** Rejects if the phone's permissions can't be read or requested. */
  async requestPerms(): Promise<boolean> {
    if (!(await hasPreciseLocation())) return false;
    if (!(await areLocationServicesOn())) {
      return offerLocationSettings(
        'Turn on Location Services',
        'Your phone’s location service is switched off. Turn it on before starting so Scarrowden can capture the route.',
      );
    }
    if (!location.isBackgroundAvailable || (await readBackgroundPermission())) return true;
    state.setState({ backgroundModalVisible: true });
    return backgroundChoice.ask();
  },

  /** Checks permission and location services for a running recording that has lost GPS. */
  async canRepairGps(): Promise<boolean> {
    if (!hasRecordingAccuracy(await location.permission().catch(() => null))) {
      return offerLocationSettings(
        'GPS permission needs attention',
        'Allow Scarrowden to use Precise location, then return to this activity.',
      );
    }
    if (await areLocationServicesOn()) return true;
    return offerLocationSettings(
      'GPS is switched off',
      'Turn on Location Services, then return to this activity. Your route captured so far is safe.',
    );
  },

  /** Updates the panel that shows missing permissions. Call it when the user returns from the settings. */
  async readPermissions(): Promise<void> {
    const permission = await location.permission().catch(() => null);
    // Read this first, or the panel would briefly show background location as missing.
    await readBackgroundPermission();
    state.setState({ foregroundGranted: permission?.granted ?? false });
  },

  async handleEnableBackgroundLocation(): Promise<void> {
    if (state.getState().enabling) return;
    state.setState({ enabling: true });
    try {
      await location.requestBackgroundPermission();
      const isGranted = await readBackgroundPermission();
      if (!isGranted) {
        void dialog.tell(
          'Background access not enabled',
          'Scarrowden will not start a locked-screen recording until background location is allowed.',
        );
      }
      resolveBackgroundLocationChoice(isGranted);
    } catch {
      resolveBackgroundLocationChoice(false);
    }
  },

  resolveBackgroundLocationChoice,
  handleBatteryProceed: () => answerBatteryWarning(true),
  handleBatteryCancel: () => answerBatteryWarning(false),
};
