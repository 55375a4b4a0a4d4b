/**
 * Starts the service worker, which caches the app for offline use. Waits until the page has loaded, so that
 * the first screen has the connection to itself.
 */
export async function startServiceWorker(): Promise<void> {
  if (!('serviceWorker' in navigator)) return;
  if (document.readyState !== 'complete') {
    await new Promise((resolve) => addEventListener('load', resolve, { once: true }));
  }
  await navigator.serviceWorker.register('/service-worker.js');
}
