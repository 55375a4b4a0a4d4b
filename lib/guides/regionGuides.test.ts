import { expect, test } from 'vitest';
import { REGION_GROUPS } from '@/lib/hills/walkingRegions';
import { REGION_GUIDE_CONTENT, regionGuideOf } from './regionGuides';

test('every walking region has a guide, and nothing else has', () => {
  const slugs = REGION_GROUPS.flatMap(({ regions }) => regions.map(({ slug }) => slug));
  expect(slugs.filter((slug) => !regionGuideOf(slug))).toEqual([]);
  expect(regionGuideOf('scotland')?.name).toBe('Scotland');
  expect(regionGuideOf('england')).toMatchObject({ name: 'All England', routes: [] });
  for (const slug of ['constructor', 'Scotland', '']) expect(regionGuideOf(slug)).toBeNull();
});

test.each([...REGION_GUIDE_CONTENT])('the guide to %s is whole', (_, guide) => {
  const lengths = [guide.highlights, guide.about, guide.legacyCards, guide.routes].map(
    ({ length }) => length,
  );
  expect(lengths).toEqual([6, 2, 3, 4]);
});
