import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { join } from 'node:path';
import vm from 'node:vm';
import { buildSync } from 'esbuild';
import type { Device, Host, Launch, Request } from '../native/device';
import type { NativeHalf } from '../native/index';

/** The address that the app's build has of the service. */
const APP_ORIGIN = 'https://scarrowden.example';

/** What Node's engine has and the phone's hasn't. */
const NOT_ON_PHONE = ['WebAssembly', 'SharedArrayBuffer', 'Atomics'];

/** Compiled here, since it runs in the app's world, where Vitest doesn't reach. */
const nativeHalf = buildSync({
  entryPoints: [join(import.meta.dirname, '../native/index.ts')],
  bundle: true,
  write: false,
  platform: 'node',
  format: 'cjs',
  packages: 'external',
}).outputFiles[0]!.text;

function readApp() {
  const { PHONE_FOLDER } = process.env;
  if (!PHONE_FOLDER) throw new Error('Name the folder with the app for the phone in PHONE_FOLDER');
  const { fileMetadata } = JSON.parse(readFileSync(join(PHONE_FOLDER, 'metadata.json'), 'utf8'));
  const code = readFileSync(join(PHONE_FOLDER, fileMetadata.android.bundle), 'utf8');
  return {
    script: new vm.Script(code, { filename: 'app.js' }),
    /** The bundle ends each module with its number and its path. */
    numbers: new Map(
      [...code.matchAll(/^\},(\d+),.*?,"([^"]+)"\);$/gm)].map(([, at, path]) => [path, Number(at)]),
    ),
  };
}
let built: ReturnType<typeof readApp> | undefined;

/** The phone's way to the service. There is none to anywhere else. */
function createConnection(serviceOrigin: string, onReply: () => void) {
  let open = 0;
  let isCut = false;

  async function ask(url: string, request: Request, signal: AbortSignal) {
    if (!url.startsWith(`${APP_ORIGIN}/`)) throw new Error(`No way to ${url}`);
    open += 1;
    try {
      const reply = await fetch(url.replace(APP_ORIGIN, serviceOrigin), { ...request, signal });
      const { status, statusText, headers } = reply;
      return { status, statusText, headers: [...headers], body: Buffer.from(await reply.arrayBuffer()) };
    } finally {
      open -= 1;
      onReply();
      // An app that has been killed hears nothing more.
      if (isCut) await new Promise(() => {});
    }
  }

  return {
    isWaiting: () => open > 0,
    send(url: string, request: Request) {
      const cancelling = new AbortController();
      return { reply: ask(url, request, cancelling.signal), cancel: () => cancelling.abort() };
    },
    cut() {
      isCut = true;
    },
  };
}

/** Runs the app on this phone until it is ended. */
export function startApp(device: Device, serviceOrigin: string, launch: Launch) {
  built ??= readApp();
  const { script, numbers } = built;
  const complaints: string[] = [];
  let lastChange = performance.now();
  const onDrawn = () => {
    lastChange = performance.now();
  };
  const connection = createConnection(serviceOrigin, onDrawn);
  const complain = (what: string) => void complaints.push(what);
  const onRejection = (reason: unknown) => complain(`Nobody caught: ${reason}`);
  process.on('unhandledRejection', onRejection);

  const context = vm.createContext();
  const world = vm.runInContext('globalThis', context);
  for (const name of NOT_ON_PHONE) delete world[name];
  const module = { exports: {} as { createNativeHalf(host: Host): NativeHalf } };
  const load = vm.compileFunction(nativeHalf, ['module', 'require'], { parsingContext: context });
  load(module, createRequire(import.meta.url));
  const native = module.exports.createNativeHalf({
    device,
    launch,
    send: connection.send,
    onDrawn,
    complain,
  });
  script.runInContext(context);
  if (!launch.inBackground) native.draw();

  return {
    ...native,
    complaints,
    /** What a module of the app exports. */
    module: (path: string) => world.__r(numbers.get(path)),
    /** Since when every reply has come and the screen hasn't changed. */
    quietSince: () => (connection.isWaiting() ? Number.POSITIVE_INFINITY : lastChange),
    end() {
      connection.cut();
      native.end();
      process.off('unhandledRejection', onRejection);
    },
  };
}
