import { expect, test } from 'vitest';
import { answerRequests } from '@/lib/testing/requests';
import { secureStore } from '@/platform/secureStore';
import { loadLatestImports, loadOlderImports } from './importResults';

const PAGES_WITH_IMPORTS = [3, 20];

test('the history reads past pages that hold no import, but not without end', async () => {
  await secureStore.set('api_token', 'isla');
  const { taken } = answerRequests(({ path }) => {
    const page = Number(/page=(\d+)/.exec(path)![1]);
    const told = { id: page, type: 'import_complete', metadata: '{"routeIds":[1]}' };
    return {
      notifications: PAGES_WITH_IMPORTS.includes(page) ? [told] : [],
      pagination: { hasMore: page < 20, nextPage: page + 1 },
    };
  });
  const latest = await loadLatestImports(new AbortController().signal);
  expect([latest.items.map(({ id }) => id), latest.nextPage, taken().length]).toEqual([['3'], 4, 3]);
  const longer = await loadOlderImports(latest);
  expect([longer.items.length, longer.nextPage, taken().length]).toEqual([1, 14, 10]);
  const all = await loadOlderImports(longer);
  expect([all.items.map(({ id }) => id), all.nextPage]).toEqual([['3', '20'], null]);
});
