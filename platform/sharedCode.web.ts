import 'expo';

// What several screens share comes in one file. The first screen stands without it, so it is fetched once the app's
// first code is there, and whatever else is loaded waits for it.

type LoadCode = (path: string) => Promise<void>;

/** Until what is drawn has been shown; a page in the background shows nothing. */
const nextFrame = () =>
  new Promise<void>((resolve) => {
    requestAnimationFrame(() => setTimeout(resolve));
    setTimeout(resolve, 100);
  });

const app = globalThis as typeof globalThis & { __loadBundleAsync?: LoadCode };
const load = app.__loadBundleAsync;
const path = document.querySelector<HTMLMetaElement>('meta[name="shared-code"]')?.content;

if (load && path) {
  let shared = load(path);
  const ready = () => {
    // After a failure on a weak line the next screen tries again.
    shared = shared.catch(() => load(path));
    return shared;
  };
  shared.catch(() => {});
  app.__loadBundleAsync = async (wanted) => {
    await ready();
    if (wanted === path) return;
    await load(wanted);
    // Running new code takes a while, in which the page would stand as it was before.
    await nextFrame();
  };
}
