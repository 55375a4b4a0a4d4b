import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { setAppState } from '@/platform/appState.node';
import { files } from '@/platform/files';
import { fakeInstaller } from '@/platform/packageInstaller.node';
import { secureStore } from '@/platform/secureStore';
import { createUpdateFlow } from './updateFlow';
import { cleanUpDownloadedApk, getDownloadedApkUri } from './updatePackage';

const PACKAGE = 'https://scarrowden.example/scarrowden.apk';

const start = (updateUrl = PACKAGE) =>
  createUpdateFlow({
    updateUrl,
    supportsInAppInstall: true,
    inAppInstallHint: null,
    onRecheck: async () => ({ updateRequired: true }),
    onDeferUpdate: async () => true,
  });

let reply: () => Response;
let asked: string[];

beforeEach(async () => {
  asked = [];
  reply = () => new Response('package');
  vi.stubGlobal('fetch', async (address: string) => {
    asked.push(address);
    return reply();
  });
  fakeInstaller.requests = [];
  fakeInstaller.answer = () => setAppState('background');
  await secureStore.remove('scarrowden_update_pending_url');
  await secureStore.remove('scarrowden_update_inapp_blocked_url');
  await cleanUpDownloadedApk();
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

it('downloads the package, and installs it when the user says so', async () => {
  const flow = start();
  await flow.download();
  expect(flow.store.getState()).toMatchObject({ phase: 'installer', packageUri: getDownloadedApkUri() });
  expect(fakeInstaller.requests).toEqual([]);
  await flow.install();
  expect(fakeInstaller.requests).toHaveLength(1);
  expect(fakeInstaller.requests[0]!.data).toMatch(/^content:.*scarrowden-update\.apk$/);
  expect(flow.store.getState()).toMatchObject({ phase: 'installer', message: null, isBusy: false });

  const next = start();
  await next.resume();
  expect(next.store.getState().packageUri).toBe(getDownloadedApkUri());
  // If the file is gone, there is nothing to install, even though the app remembers the download.
  await cleanUpDownloadedApk();
  const later = start();
  await later.resume();
  expect(later.store.getState()).toMatchObject({ phase: 'installer', packageUri: null });
});

it.each([
  ['an error page', () => new Response('Not found', { status: 404 }), 'could not prepare'],
  ['an empty file', () => new Response(''), 'was incomplete'],
])('takes %s for no package', async (_, answer, message) => {
  reply = answer;
  const flow = start();
  await flow.download();
  expect(flow.store.getState()).toMatchObject({ phase: 'error', packageUri: null });
  expect(flow.store.getState().message).toContain(message);
  const next = start();
  await next.resume();
  expect(next.store.getState()).toMatchObject({ phase: 'idle', packageUri: null });
});

it('fetches nothing from an address that is not trusted', async () => {
  const flow = start('https://evil.example/scarrowden.apk');
  await flow.download();
  expect(asked).toEqual([]);
  expect((await files.info(getDownloadedApkUri())).exists).toBe(false);
  expect(flow.store.getState().phase).toBe('error');
});

it('tries every way to the installer, and then names the browser', async () => {
  fakeInstaller.answer = ({ className }) => {
    throw new Error(className ? 'Unable to find explicit activity class' : 'No Activity found');
  };
  const flow = start();
  await flow.download();
  await flow.install();
  expect(fakeInstaller.requests).toHaveLength(12);
  expect(flow.store.getState()).toMatchObject({ phase: 'error', packageUri: getDownloadedApkUri() });
  expect(flow.store.getState().message).toContain('Use the browser install option instead.');
});

it('leads through the permission back to the installation', async () => {
  fakeInstaller.answer = () => {
    throw new Error('Install unknown apps is off');
  };
  const flow = start();
  await flow.download();
  await flow.install();
  expect(flow.store.getState().phase).toBe('permission');
  await flow.allowInstalls();
  expect(flow.store.getState()).toMatchObject({ phase: 'installer', packageUri: getDownloadedApkUri() });
});

it('says so when no installer shows up, but gives Android a moment to show it', async () => {
  const flow = start();
  await flow.download();
  vi.useFakeTimers();
  fakeInstaller.answer = () => {};
  const unseen = flow.install();
  await vi.advanceTimersByTimeAsync(3000);
  await unseen;
  expect(flow.store.getState().message).toContain('No install screen appeared');

  fakeInstaller.answer = () => void setTimeout(() => setAppState('background'), 300);
  const slow = flow.install();
  await vi.advanceTimersByTimeAsync(3000);
  await slow;
  expect(flow.store.getState()).toMatchObject({ phase: 'installer', message: null });
});
