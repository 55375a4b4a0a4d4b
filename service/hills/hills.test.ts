import { expect, it } from 'vitest';
import { createTestService } from '../testing';

interface Row {
  id: number;
  name: string;
  slug: string;
  metres: number;
  isBagged: boolean;
  isManual: boolean;
}

it('a summit marked by hand shows on the hill’s page, in its lists and regions, until it is taken back', async () => {
  const { send, signUp } = createTestService();
  const { token } = await signUp('Ailsa');
  const { token: other } = await signUp('Bryn');
  const helvellyn = async (who: string) => {
    const { body } = await send('GET', '/classifications/wainwright?q=helvellyn', { token: who });
    const region = await send('GET', '/regions/lake-district/all', { token: who });
    const page = await send('GET', '/fells/helvellyn', { token: who });
    const row = body.fells.find(({ slug }: Row) => slug === 'helvellyn');
    const inRegion = region.body.fells.find(({ slug }: Row) => slug === 'helvellyn');
    return [row.isBagged, row.isManual, inRegion.isBagged, page.body.isBagged, body.baggedCount];
  };
  const never = [false, false, false, false, 0];
  const marked = [true, true, true, true, 1];
  expect(await helvellyn(token)).toEqual(never);
  await send('POST', '/fells/bag', { token, body: { slug: 'helvellyn' } });
  await send('POST', '/fells/bag', { token, body: { slug: 'helvellyn' } });
  expect(await helvellyn(token)).toEqual(marked);
  expect(await helvellyn(other)).toEqual(never);
  expect((await send('GET', '/fells/bag', { token })).body).toEqual({ baggedSlugs: ['helvellyn'] });
  await send('DELETE', '/fells/bag', { token, body: { slug: 'helvellyn' } });
  expect(await helvellyn(token)).toEqual(never);
});

it('a list comes page by page, each hill once, in the order that was asked for', async () => {
  const { send } = createTestService();
  const page = async (at: number) =>
    (await send('GET', `/classifications/munro?page=${at}&sort=height&order=desc`)).body;
  const first = await page(1);
  const rows: Row[] = first.fells;
  for (let at = 2; at <= first.totalPages; at++) rows.push(...(await page(at)).fells);
  expect(rows[0]).toMatchObject({ name: 'Ben Nevis', metres: 1345 });
  expect(new Set(rows.map(({ id }) => id)).size).toBe(first.overallTotalFells);
  expect(rows.map(({ metres }) => metres)).toEqual(rows.map(({ metres }) => metres).sort((a, b) => b - a));
});

it('every list and area that a region names can be opened, and holds as many hills as it said', async () => {
  const { send } = createTestService();
  for (const region of ['scotland', 'lake-district', 'south-west-wales']) {
    const { body } = await send('GET', `/regions/${region}`);
    const parts = [
      ...body.classifications.map((list: { slug: string }) => ({ ...list, id: list.slug })),
      ...body.areas,
    ];
    expect(parts.length).toBeGreaterThan(3);
    for (const { id, count } of parts) {
      expect((await send('GET', `/regions/${region}/${id}`)).body.fells).toHaveLength(count);
    }
  }
});

it('a hill is found by part of its name, with or without its accents', async () => {
  const { send } = createTestService();
  const { body } = await send('GET', '/fells/search?q=sgurr&limit=3');
  expect(body.fells).toHaveLength(3);
  expect(body.fells[0].name).toMatch(/^Sgùrr/);
});
