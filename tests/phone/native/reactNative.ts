import { dependencies } from '../../../package.json';
import type { Host } from './device';
import { MAP_VIEW, SAFE_AREA, WINDOW } from './views';

/** What React Native looks for and does without. */
const ABSENT =
  /^Expo|^Native(Performance|IntersectionObserver|MutationObserver|ViewTransition)|^ReactDevTools|^(LogBox|RedBox|LinkingManager|WorkletsModule|NativeAnimatedTurboModule)$/;

export interface Dialog {
  title: string;
  message?: string;
  buttons: Map<string, () => void>;
}

interface DialogConfig {
  title: string;
  message?: string;
  buttonPositive?: string;
  buttonNegative?: string;
  buttonNeutral?: string;
}

interface Animation {
  toValue: number;
}

/** React Native's modules and those of its libraries. What isn't played does nothing. */
export function createModules({ device, launch, complain }: Host) {
  const [major, minor, patch] = dependencies['react-native'].split('.').map(Number);
  let dialog: Dialog | null = null;
  let hasLeft = false;

  const constants: Record<string, object> = {
    PlatformConstants: { reactNativeVersion: { major, minor, patch }, Version: 35, uiMode: 'normal' },
    DeviceInfo: { Dimensions: { windowPhysicalPixels: WINDOW, screenPhysicalPixels: WINDOW } },
    SourceCode: { scriptURL: 'http://localhost:8081/index.bundle?platform=android' },
    AppState: { initialAppState: launch.inBackground ? 'background' : 'active' },
    I18nManager: { isRTL: false, doLeftAndRightSwapInRTL: true },
    BlobModule: { BLOB_URI_SCHEME: 'content' },
    RNCSafeAreaContext: { initialWindowMetrics: SAFE_AREA },
    StatusBarManager: { HEIGHT: 24 },
  };

  const played: Record<string, object> = {
    NativeMicrotasksCxx: { queueMicrotask: (work: () => void) => void Promise.resolve().then(work) },
    NativeIdleCallbacksCxx: {
      requestIdleCallback: (work: (deadline: object) => void) =>
        setTimeout(() => work({ didTimeout: false, timeRemaining: () => 9 }), 1),
    },
    NativeDOMCxx: { linkRootNode: () => ({}), isConnected: () => true },
    /** Every animation is over at once. */
    NativeAnimatedModule: {
      queueAndExecuteBatchedOperations: undefined,
      startAnimatingNode: (_: number, __: number, { toValue }: Animation, done: (end: object) => void) =>
        setTimeout(() => done({ finished: true, value: toValue }), 0),
    },
    ExceptionsManager: { reportException: ({ message }: { message: string }) => complain(message) },
    DialogManagerAndroid: {
      getConstants: () => ({
        buttonClicked: 'clicked',
        buttonPositive: 1,
        buttonNegative: 2,
        buttonNeutral: 3,
      }),
      showAlert(config: DialogConfig, _: unknown, answer: (action: string, button: number) => void) {
        const labels = [config.buttonPositive, config.buttonNegative, config.buttonNeutral];
        const press = (button: number) => () => {
          dialog = null;
          answer('clicked', button);
        };
        const buttons = labels.flatMap((label, at) => (label ? [[label, press(at + 1)] as const] : []));
        dialog = { title: config.title, message: config.message, buttons: new Map(buttons) };
      },
    },
    DeviceEventManager: {
      invokeDefaultBackPressHandler() {
        hasLeft = true;
      },
    },
    IntentAndroid: {
      getInitialURL: async () => launch.link ?? null,
      canOpenURL: async () => true,
      openURL: async (address: string) => void device.opened.push(address),
      openSettings: async () => void device.opened.push('settings'),
    },
    MLRNMapViewModule: { getViewState: async () => MAP_VIEW },
    MLRNOfflineModule: {
      getPacks: async () => [],
      setMaximumAmbientCacheSize: async () => {},
      onProgress: () => ({ remove() {} }),
      onError: () => ({ remove() {} }),
    },
  };

  const modules = new Map<string, object>();
  return {
    get(name: string): object | null {
      if (ABSENT.test(name)) return null;
      if (!modules.has(name)) {
        const own = played[name] ?? { getConstants: () => constants[name] ?? {} };
        const module = new Proxy(own, { get: (_, key) => (key in own ? Reflect.get(own, key) : () => {}) });
        modules.set(name, module);
      }
      return modules.get(name)!;
    },
    dialog: () => dialog,
    /** Whether Android's Back has left the app. */
    hasLeft: () => hasLeft,
  };
}
