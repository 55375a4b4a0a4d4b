import { expect, it, vi } from 'vitest';
import { fetchJsonAsUser } from '@/lib/session/asUser';
import { answerRequests, noConnection } from '@/lib/testing/requests';
import { secureStore } from '@/platform/secureStore';
import { mapHillFilter, startSummitProgress } from './summitProgress';

it('asks for the summits again once anything comes through, though the phone had signal all the time', async () => {
  await secureStore.set('api_token', 'isla');
  const error = () => mapHillFilter.getState().progress?.error;
  answerRequests(() => noConnection());
  startSummitProgress('wainwrights');
  await vi.waitFor(() => expect(error()).toMatch('Could not load'));
  answerRequests(() => ({ baggedSlugs: ['catbells'] }));
  await fetchJsonAsUser('/feed');
  await vi.waitFor(() => expect(mapHillFilter.getState().summitedFellKeys?.size).toBe(1));
  expect(error()).toBeNull();
});
