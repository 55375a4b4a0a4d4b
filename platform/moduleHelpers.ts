// TypeScript's helpers for CommonJS modules. All files of Expo Router share these (see babel.config.js).

type Module = Record<string, unknown>;

const copies = new Map<Module, Module>();

export const __importDefault = (module: Module) => (module?.__esModule ? module : { default: module });

export function __importStar(module: Module) {
  if (module?.__esModule) return module;
  const copy = copies.get(module) ?? { ...module, default: module };
  copies.set(module, copy);
  return copy;
}

export function __exportStar(from: Module, exports: Module) {
  for (const name of Object.keys(from)) {
    if (name === 'default' || Object.hasOwn(exports, name)) continue;
    Object.defineProperty(exports, name, { enumerable: true, get: () => from[name] });
  }
}
