/** Keeps the app's own files in the browser, once the first screen no longer needs the connection. */
export async function keepAppFiles(): Promise<void> {
  if (!('serviceWorker' in navigator)) return;
  if (document.readyState !== 'complete') {
    await new Promise((resolve) => addEventListener('load', resolve, { once: true }));
  }
  await navigator.serviceWorker.register('/service-worker.js');
}
