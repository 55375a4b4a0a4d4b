import { type HillListFell, readHillListFell } from '@/lib/hills/hillRow';
import { ALL_AREAS, filterHills, sortHills } from '@/lib/hills/regionHills';
import { time } from './time';

const HILLS = 50_000;
const FRAME_MS = 16;

const WORDS = ['Great', 'Beinn', 'Càrn', 'Moel', 'High', 'Stob', 'Black', 'Sgùrr', 'Long', 'White'];
const ENDS = ['Fell', 'Mhòr', 'Crag', 'Pike', 'Dearg', 'Head', 'Ridge', 'Top', 'Knott'];

const hills = Array.from({ length: HILLS }, (_, at) =>
  readHillListFell({
    id: at + 1,
    name: `${WORDS[at % 10]} ${ENDS[(at * 7) % 9]} ${(at * 7919) % 1009}`,
    metres: 200 + ((at * 104_729) % 1100),
    parentRange: `Range ${at % 40}`,
    isBagged: at % 5 === 0,
  }),
) as HillListFell[];

for (const sort of ['height', 'name'] as const) {
  const ms = time(5, () => sortHills(hills, sort, true));
  console.log(`sorting ${HILLS} hills by ${sort}: ${ms.toFixed(0)} ms`);
}
const sorted = sortHills(hills, 'height', true);
const text = 'great crag';
const perKey = [...text].map((_, at) =>
  time(10, () => filterHills(sorted, { search: text.slice(0, at + 1), area: ALL_AREAS, status: 'all' })),
);
const worst = Math.max(...perKey);
console.log(`searching ${HILLS} hills, slowest key: ${worst.toFixed(1)} ms (aim: under ${FRAME_MS} ms)`);
