import 'expo';

// Code that several screens share is in a file of its own. The first screen doesn't need it, so it loads
// after the app has started. All other files wait for it.

type LoadCode = (path: string) => Promise<void>;

/** Resolves once the next frame is shown. In the background there are no frames, hence the timeout. */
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
    // If loading has failed, the next screen tries again.
    shared = shared.catch(() => load(path));
    return shared;
  };
  shared.catch(() => {});
  app.__loadBundleAsync = async (wanted) => {
    await ready();
    if (wanted === path) return;
    await load(wanted);
    // New code blocks the page while it starts. Let the browser show what has been rendered so far.
    await nextFrame();
  };
}
