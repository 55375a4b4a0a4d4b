import type { Fix, Host } from './device';
import { createEngine } from './engine';
import { createExpo } from './expo';
import { createLocation } from './location';
import { createNetwork, networkState } from './network';
import { createNotifications, responseTo } from './notifications';
import { createPermissions } from './permissions';
import { createPhotos } from './photos';
import { createModules } from './reactNative';
import { createDatabases, createFiles, createKeyStore } from './storage';
import { createViews } from './views';

/** Parts of React Native's JavaScript that its native code calls. */
interface Callable {
  AppRegistry: { runApplication(name: string, parameters: object, mode: number): void };
  RCTDeviceEventEmitter: { emit(event: string, detail: unknown): void };
}

/**
 * Plays the native code below the app's JavaScript. It runs in the same VM context as the app, so that both
 * use the same built-in classes. It must be there before the app's code loads.
 */
export function createNativeHalf(host: Host) {
  let isInFront = !host.launch.inBackground;
  const callable: Partial<{ [Name in keyof Callable]: () => Callable[Name] }> = {};
  const permissions = createPermissions(host.device.permissions);
  const location = createLocation(host.device, permissions, () => isInFront);
  const engine = createEngine(host);
  const views = createViews(host.onDrawn);
  const modules = createModules(host, () => isInFront);
  const expo = createExpo(host, {
    ...createFiles(host.device),
    ...createDatabases(host.device),
    ...createKeyStore(host.device),
    ...createNetwork(host),
    ...createNotifications(host.launch, permissions),
    ...createPhotos(host.device, permissions),
    ...location.modules,
  });
  const tell = (event: string, detail: unknown = null) =>
    callable.RCTDeviceEventEmitter!().emit(event, detail);

  Object.assign(globalThis, engine.global, {
    expo: expo.global,
    nativeFabricUIManager: views.renderer,
    __turboModuleProxy: modules.get,
    nativeModuleProxy: {},
    __nativeComponentRegistry__hasComponent: () => true,
    RN$Bridgeless: true,
    RN$registerCallableModule(name: keyof Callable, make: () => never) {
      callable[name] = make;
    },
    RN$LegacyInterop_UIManager_getConstants: () => ({}),
    RN$LegacyInterop_UIManager_getConstantsForViewManager: () => null,
    RN$LegacyInterop_UIManager_getDefaultEventTypes: () => [],
  });

  return {
    views,
    dialog: modules.dialog,
    hasLeft: modules.hasLeft,
    draw: () => callable.AppRegistry!().runApplication('main', { rootTag: 1, initialProps: {} }, 1),
    pressBack: () => tell('hardwareBackPress'),
    /** The user taps a link in another app while this one is running. */
    openLink: (url: string) => tell('url', { url }),
    /** The display goes off, or the user returns to the app. The app's JavaScript hears of it a moment later. */
    setInFront(next: boolean) {
      isInFront = next;
      setTimeout(() => tell('appStateDidChange', { app_state: next ? 'active' : 'background' }), 0);
    },
    setOnline(isOnline: boolean) {
      host.device.isOnline = isOnline;
      expo.moduleNamed('ExpoNetwork').emit('onNetworkStateChanged', networkState(host.device));
    },
    setKeyboardOpen: (isOpen: boolean) =>
      tell(isOpen ? 'keyboardDidShow' : 'keyboardDidHide', {
        endCoordinates: { screenY: isOpen ? 360 : 640 },
      }),
    /** The user taps a notification while the app is running. */
    tapNotification: (data: Record<string, unknown>) =>
      expo.moduleNamed('ExpoNotificationsEmitter').emit('onDidReceiveNotificationResponse', responseTo(data)),
    deliver: (fixes: Fix[]) => location.deliver(expo.moduleNamed('ExpoTaskManager'), fixes),
    end: engine.end,
  };
}

export type NativeHalf = ReturnType<typeof createNativeHalf>;
