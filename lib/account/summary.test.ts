import { expect, test } from 'vitest';
import { normaliseAccountSummary } from './summary';

test('every field of a summary is there and sound, whatever the service sends', () => {
  expect(normaliseAccountSummary({})).toEqual({
    profile: {
      name: 'Explorer',
      location: '',
      bio: '',
      image: null,
      memberSince: null,
      email: null,
      isAdmin: false,
    },
    counters: {
      totalDistKm: 0,
      totalElevationM: 0,
      routesCount: 0,
      uniqueHillsCount: 0,
      followerCount: 0,
      followingCount: 0,
    },
  });
  const odd = {
    profile: { name: ` ${'x'.repeat(600)} `, location: ' Keswick ', memberSince: 'soon', isAdmin: 'true' },
    counters: {
      totalDistKm: '12.5',
      totalElevationM: -3,
      routesCount: 7.9,
      followerCount: '4',
      followingCount: true,
    },
  };
  const { profile, counters } = normaliseAccountSummary(odd)!;
  expect(profile).toMatchObject({ location: ' Keswick ', memberSince: null, isAdmin: false });
  expect(profile.name).toHaveLength(500);
  expect(counters).toMatchObject({
    totalDistKm: 12.5,
    totalElevationM: 0,
    routesCount: 7,
    followerCount: 4,
    followingCount: 1,
  });
  expect([[], null, 'text', 3].map(normaliseAccountSummary)).toEqual([null, null, null, null]);
});
