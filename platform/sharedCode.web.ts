import 'expo';

// What several screens share comes in one file. The first screen doesn't need it, so the page lists it last, and
// whatever else is loaded waits for it.

type LoadCode = (path: string) => Promise<void>;

const app = globalThis as typeof globalThis & { __loadBundleAsync?: LoadCode };
const load = app.__loadBundleAsync;
const script = document.querySelector<HTMLScriptElement>('#shared-code');

if (load && script) {
  const { pathname } = new URL(script.src);
  let shared = new Promise<void>((resolve, reject) => {
    script.addEventListener('load', () => resolve());
    script.addEventListener('error', reject);
  });
  const ready = () => {
    // After a failure on a weak line the next screen tries again.
    shared = shared.catch(() => load(pathname));
    return shared;
  };
  app.__loadBundleAsync = async (path) => {
    await ready();
    if (path !== pathname) await load(path);
  };
}
