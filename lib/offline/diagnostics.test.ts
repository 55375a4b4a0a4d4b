import { afterEach, beforeEach, expect, it } from 'vitest';
import { utf8Length } from '@/lib/storage/utf8';
import { answerRequests } from '@/lib/testing/requests';
import { secureStore } from '@/platform/secureStore';
import {
  appendOfflineMapDebugLog,
  clearOfflineMapDebugLog,
  clearOfflineMapDownloadStage,
  flushOfflineMapCrashDiagnostic,
  loadOfflineMapDebugLog,
  markOfflineMapDownloadStage,
  serialiseOfflineMapBreadcrumb,
  subscribeOfflineMapDebugLog,
  trimOfflineMapDiagnosticLog,
} from './diagnostics';

const BREADCRUMB = 'scarrowden.account.42.offline-map-download-breadcrumb-v2';

beforeEach(() => secureStore.set('user_id', '42'));
afterEach(async () => {
  await clearOfflineMapDebugLog();
  await clearOfflineMapDownloadStage();
});

it('keeps the newest lines that fit', () => {
  const lines = Array.from({ length: 150 }, (_, n) => String(n).padStart(40, '-'));
  const kept = trimOfflineMapDiagnosticLog(lines);
  expect(kept).toEqual(lines.slice(-41));
  expect(utf8Length(JSON.stringify(kept))).toBe(1764);
  expect(trimOfflineMapDiagnosticLog(['x'.repeat(5000)])).toEqual(['x'.repeat(600)]);
  expect(trimOfflineMapDiagnosticLog(['old', '€'.repeat(600)])).toEqual(['€'.repeat(600)]);
});

it('shortens a breadcrumb that the key store would refuse', () => {
  const crumb = { stage: 's'.repeat(300), timestamp: 't', details: 'x'.repeat(2000) };
  expect(JSON.parse(serialiseOfflineMapBreadcrumb(crumb))).toEqual({
    stage: 's'.repeat(160),
    timestamp: 't',
    details: { truncated: true },
  });
});

it('keeps lines in the order they came, and tells its listeners', async () => {
  const heard: string[][] = [];
  const unsubscribe = subscribeOfflineMapDebugLog((lines) => heard.push(lines));
  const lines = await Promise.all(['one', 'two', ' ', 'three'].map(appendOfflineMapDebugLog));
  expect(lines[2]).toBeNull();
  expect(await loadOfflineMapDebugLog()).toEqual(lines.filter(Boolean));
  expect(heard.at(-1)).toEqual(lines.filter(Boolean));
  unsubscribe();
});

it('never stores the tokens of tile addresses', async () => {
  const message =
    'GET https://a.example/t/1.pbf?offlineToken=s3cret&v=2 and ?access_token=pk.s3cret HTTP 404';
  await appendOfflineMapDebugLog(message);
  await markOfflineMapDownloadStage('create-native-offline-pack', { message });
  const stored = [...(await loadOfflineMapDebugLog()), await secureStore.get(BREADCRUMB)].join('\n');
  expect(stored).not.toContain('s3cret');
  expect(stored).toContain('offlineToken=&v=2 and ?access_token= HTTP 404');
});

it('writes nothing while nobody is signed in', async () => {
  await secureStore.remove('user_id');
  expect(await appendOfflineMapDebugLog('line')).toBeNull();
  await markOfflineMapDownloadStage('stage');
  expect(await secureStore.get(BREADCRUMB)).toBeNull();
});

it.each([
  [500, true],
  [201, false],
])('a reply of %i leaves the breadcrumb: %s', async (status, remains) => {
  const { sent } = answerRequests(() => status);
  await markOfflineMapDownloadStage('prepare-offline-cache', { label: 'Lakes' });
  await flushOfflineMapCrashDiagnostic(null);
  expect(sent).toEqual([]);

  await Promise.all([flushOfflineMapCrashDiagnostic('token'), flushOfflineMapCrashDiagnostic('token')]);
  expect(sent).toHaveLength(1);
  expect(sent[0]?.body).toMatchObject({
    breadcrumb: { stage: 'prepare-offline-cache', details: { label: 'Lakes' } },
    logs: [expect.stringContaining('stage:prepare-offline-cache {"label":"Lakes"}')],
  });
  expect((await secureStore.get(BREADCRUMB)) !== null).toBe(remains);
  expect(await loadOfflineMapDebugLog()).toHaveLength(1);
});
