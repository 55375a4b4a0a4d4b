import type { Host } from './device';

type Listener = (...args: unknown[]) => void;

/**
 * Expo's JavaScript extends this class and the next one. On a real phone, Expo's native code provides them.
 */
export class EventEmitter {
  private listeners?: Map<string, Set<Listener>>;

  private of(event: string) {
    this.listeners ??= new Map();
    if (!this.listeners.has(event)) this.listeners.set(event, new Set());
    return this.listeners.get(event)!;
  }
  addListener(event: string, listener: Listener) {
    this.of(event).add(listener);
    return { remove: () => void this.of(event).delete(listener) };
  }
  emit(event: string, ...args: unknown[]) {
    for (const listener of [...this.of(event)]) listener(...args);
  }
}

export class SharedObject extends EventEmitter {}

export class NativeError extends Error {
  constructor(
    readonly code: string,
    message: string,
  ) {
    super(message);
  }
}

const ownKey = (target: object, key: string | symbol) =>
  typeof key === 'symbol' || key === 'then' || key in target;

/** Plays a native module. A function that isn't played does nothing and resolves to null. */
export function expoModule({ didNothing }: Host, name: string, played: object = {}) {
  const module = Object.assign(new SharedObject(), { __expo_module_name__: name }, played);
  return new Proxy(module, {
    get(own, key) {
      if (ownKey(own, key)) return Reflect.get(own, key);
      const nothing = async () => {
        didNothing(`${name}.${String(key)}`);
        return null;
      };
      // A capital letter means a class. The libraries extend some of these classes as they load.
      const answer = /^[A-Z]/.test(String(key)) ? class extends SharedObject {} : nothing;
      Reflect.set(own, key, answer);
      return answer;
    },
  });
}
