import { Buffer } from 'node:buffer';
import { createHash, randomFillSync } from 'node:crypto';
import { expo as config } from '../../../app.json';
import type { Host } from './device';
import { EventEmitter, expoModule, SharedObject } from './expoModule';

/** Modules that a build for Android doesn't have. */
const ABSENT = new Set(['ExpoGo', 'ExpoAppleAuthentication']);

/** Plays Expo's modules: those that the caller passes, and the small ones defined here. */
export function createExpo(host: Host, given: Record<string, object>) {
  const played: Record<string, object> = {
    ...given,
    ExponentConstants: { manifest: JSON.stringify(config), executionEnvironment: 'bare' },
    ExpoApplication: { nativeApplicationVersion: '1.0.0', nativeBuildVersion: '1' },
    ExpoBattery: {
      getBatteryLevelAsync: async () => 0.8,
      getBatteryStateAsync: async () => 1,
      isLowPowerModeEnabledAsync: async () => false,
    },
    ExpoCrypto: {
      getRandomValues: (array: Uint8Array) => randomFillSync(array),
      digestStringAsync: async (name: string, text: string) =>
        createHash(name.replace('-', '').toLowerCase()).update(Buffer.from(text)).digest('hex'),
    },
    ExpoUpdates: { isEnabled: false, manifestString: null, initialContext: {} },
  };
  const modules = new Map<string, ReturnType<typeof expoModule>>();
  const moduleNamed = (name: string) => {
    if (!modules.has(name)) modules.set(name, expoModule(host, name, played[name]));
    return modules.get(name)!;
  };
  return {
    moduleNamed,
    global: {
      EventEmitter,
      NativeModule: SharedObject,
      SharedObject,
      SharedRef: SharedObject,
      getViewConfig: () => ({ validAttributes: {}, directEventTypes: {} }),
      modules: new Proxy(
        {},
        { get: (_, name) => (typeof name !== 'string' || ABSENT.has(name) ? undefined : moduleNamed(name)) },
      ),
    },
  };
}
