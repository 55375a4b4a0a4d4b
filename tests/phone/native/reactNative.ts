import { dependencies } from '../../../package.json';
import type { Host } from './device';
import { MAP_VIEW, SAFE_AREA, WINDOW } from './views';

/** Modules that React Native looks for but doesn't need. */
const ABSENT =
  /^Expo|^Native(Performance|IntersectionObserver|MutationObserver|ViewTransition)|^ReactDevTools|^(LogBox|RedBox|LinkingManager|WorkletsModule|NativeAnimatedTurboModule)$/;

const MICROTASKS_IN_A_ROW = 1000;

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

/** Plays the native modules of React Native and its libraries. Functions that aren't played do nothing. */
export function createModules({ device, launch, complain }: Host, isInFront: () => boolean) {
  const [major, minor, patch] = dependencies['react-native'].split('.').map(Number);
  let dialog: (Dialog & { dismiss(): void }) | null = null;
  let hasLeft = false;
  let microtasks = 0;

  const constants: Record<string, object> = {
    PlatformConstants: { reactNativeVersion: { major, minor, patch } },
    DeviceInfo: { Dimensions: { windowPhysicalPixels: WINDOW, screenPhysicalPixels: WINDOW } },
    SourceCode: { scriptURL: 'http://localhost:8081/index.bundle?platform=android' },
    AppState: { initialAppState: launch.inBackground ? 'background' : 'active' },
    RNCSafeAreaContext: { initialWindowMetrics: SAFE_AREA },
  };

  const played: Record<string, object> = {
    NativeMicrotasksCxx: {
      /**
       * React renders in microtasks. Now and then one runs as a timer instead, so that a screen that never
       * stops changing can't block the test for ever.
       */
      queueMicrotask: (work: () => void) =>
        void (++microtasks % MICROTASKS_IN_A_ROW ? Promise.resolve().then(work) : setTimeout(work, 0)),
    },
    /** No layout is calculated, so every view covers every finger. */
    NativeDOMCxx: { getBoundingClientRect: () => [0, 0, 1e6, 1e6] },
    /** Every animation ends at once. */
    NativeAnimatedModule: {
      startAnimatingNode: (_: number, __: number, { toValue }: Animation, done: (end: object) => void) =>
        setTimeout(() => done({ finished: true, value: toValue }), 0),
    },
    ExceptionsManager: { reportException: ({ message }: { message: string }) => complain(message) },
    DialogManagerAndroid: {
      getConstants: () => ({
        buttonClicked: 'clicked',
        dismissed: 'dismissed',
        buttonPositive: 1,
        buttonNegative: 2,
        buttonNeutral: 3,
      }),
      showAlert(config: DialogConfig, _: unknown, answer: (action: string, button?: number) => void) {
        // React Native loses a dialog that is opened while the app is away.
        if (!isInFront()) return;
        dialog?.dismiss();
        const labels = [config.buttonPositive, config.buttonNegative, config.buttonNeutral];
        const press = (button: number) => () => {
          dialog = null;
          answer('clicked', button);
        };
        const buttons = labels.flatMap((label, at) => (label ? [[label, press(at + 1)] as const] : []));
        const dismiss = () => setTimeout(() => answer('dismissed'), 0);
        dialog = { title: config.title, message: config.message, buttons: new Map(buttons), dismiss };
      },
    },
    DeviceEventManager: {
      invokeDefaultBackPressHandler() {
        hasLeft = true;
      },
    },
    IntentAndroid: {
      getInitialURL: async () => launch.link ?? null,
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
    /** Whether Android's Back button has closed the app. */
    hasLeft: () => hasLeft,
  };
}
