import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { join, relative } from 'node:path';
import { format, types } from 'node:util';
import vm from 'node:vm';
import { buildSync } from 'esbuild';
import type { Device, Host, Launch, Request } from '../native/device';
import type { NativeHalf } from '../native/index';

/** The service's address in the app's build. */
const APP_ORIGIN = 'https://scarrowden.example';

/** Globals that Node has but the phone's JavaScript engine doesn't. */
const NOT_ON_PHONE = ['WebAssembly', 'SharedArrayBuffer', 'Atomics'];

/** How many lines of an error's message and stack are shown. */
const MAX_LINES = 6;

/** Compiled here, because it runs in the app's VM context, where Vitest doesn't compile anything. */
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
  const filename = relative('', join(PHONE_FOLDER, fileMetadata.android.bundle));
  return new vm.Script(readFileSync(filename, 'utf8'), { filename });
}
let builtApp: vm.Script | undefined;

/** Shortens an error to its message and the top of its stack. */
const withPlaces = (part: unknown) =>
  types.isNativeError(part) ? part.stack?.split('\n').slice(0, MAX_LINES).join('\n') : part;

/** The phone's connection to the service. Requests to any other address fail. */
function createConnection(serviceOrigin: string, onReply: () => void) {
  let open = 0;
  let isCut = false;

  async function ask(url: string, request: Request, signal: AbortSignal) {
    if (!url.startsWith(`${APP_ORIGIN}/`)) throw new Error(`No way to ${url}`);
    open += 1;
    try {
      // Node never ends a compressed reply whose request was cancelled.
      const headers = new Headers([...request.headers, ['Accept-Encoding', 'identity']]);
      const reply = await fetch(url.replace(APP_ORIGIN, serviceOrigin), { ...request, headers, signal });
      return { status: reply.status, body: Buffer.from(await reply.arrayBuffer()) };
    } finally {
      open -= 1;
      onReply();
      // An app that has been killed never gets the reply.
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

/** Starts the app on this phone. It runs until `end()` is called. */
export function startApp(device: Device, serviceOrigin: string, launch: Launch) {
  builtApp ??= readApp();
  const complaints = new Set<string>();
  const unplayed = new Set<string>();
  let lastChange = performance.now();
  const onDrawn = () => {
    lastChange = performance.now();
  };
  const connection = createConnection(serviceOrigin, onDrawn);
  const complain = (...what: unknown[]) => void complaints.add(format(...what.map(withPlaces)).trim());
  const onRejection = (reason: unknown) => complain('Nobody caught', reason);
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
    didNothing: (what) => void unplayed.add(what),
  });
  builtApp.runInContext(context);
  if (!launch.inBackground) native.draw();

  return {
    ...native,
    /** The app's errors and warnings since the last call. */
    takeComplaints() {
      const taken = [...complaints];
      complaints.clear();
      return taken;
    },
    unplayed,
    /** The exports of one of the app's modules. */
    module: (path: string) => world.__r.importAll(path),
    /**
     * Since when every reply has arrived and the screen hasn't changed. Infinity while a request is running.
     */
    quietSince: () => (connection.isWaiting() ? Number.POSITIVE_INFINITY : lastChange),
    end() {
      connection.cut();
      native.end();
      process.off('unhandledRejection', onRejection);
    },
  };
}
