import { createAccountFeeds } from '@/lib/account/feeds';
import { computeAccountStatsFigures, normaliseAccountStatsActivities } from '@/lib/account/statistics';
import { secureStore } from '@/platform/secureStore';
import { time } from './time';

const TYPES = ['hiking', 'walking', 'trail_running', 'dog_walk'];
const NOW = Date.now();

const walks = Array.from({ length: 10_000 }, (_, id) => ({
  id,
  name: `Walk ${id}`,
  distance: 2000 + ((id * 7919) % 20_011),
  ascent: (id * 104_729) % 1301,
  duration: 1800 + ((id * 611_953) % 20_000),
  activityType: TYPES[id % TYPES.length],
  createdAt: new Date(NOW - id * 8 * 3_600_000).toISOString(),
}));
const statistics = time(15, () =>
  computeAccountStatsFigures(normaliseAccountStatsActivities({ activities: walks })),
);
console.log(`statistics of ${walks.length} activities: ${statistics.toFixed(1)} ms (aim: under 50 ms)`);

await secureStore.set('api_token', 'bench');
await secureStore.set('user_id', '1');
const PAGE = 30;
globalThis.fetch = async (address) => {
  const page = Number(new URL(String(address)).searchParams.get('page'));
  const tracePoints = Array.from({ length: 240 }, (_, at) => [54 + at / 1e4, -3 - at / 1e4]);
  const routes = walks.slice((page - 1) * PAGE, page * PAGE).map((walk) => ({ ...walk, tracePoints }));
  return Response.json({ routes, pagination: { hasMore: page < 10 } });
};
const feedOf = createAccountFeeds();
const kinds = ['all', 'activities', 'group', 'highlights', 'saved'] as const;
for (const kind of kinds) {
  const feed = feedOf(kind);
  await feed.run('pull');
  for (let page = 2; page <= 10; page++) await feed.run('more');
}
const held = kinds.flatMap((kind) => feedOf(kind).store.getState().value?.items ?? []);
console.log(`${kinds.length} feeds show ${held.length} activities, and keep ${new Set(held).size} in memory`);
process.exit();
