import { expect, test } from 'vitest';
import { normaliseCommunityGpxLibrary } from './gpxLibrary';
import { hidesTotals, normalisePublicProfile } from './publicProfile';
import { normaliseWalkers } from './walkers';

test('walkers without a text for an id are left out, and counts are whole', () => {
  const list = [
    { id: 5 },
    { id: ' ' },
    { id: 'a', followerCount: '12.7', routeCount: -3 },
    { id: 'b', followerCount: 1e9 },
  ];
  expect(normaliseWalkers(list)).toMatchObject([
    { id: 'a', name: 'Walker', followerCount: 12, routeCount: 0, followStatus: null },
    { id: 'b', followerCount: 10_000_000 },
  ]);
  expect(normaliseWalkers({ users: [] })).toEqual([]);
});

test('a profile shows its pages unless the walker says otherwise', () => {
  expect(normalisePublicProfile([])).toBeNull();
  const profile = normalisePublicProfile({
    name: ' ',
    bio: 'x'.repeat(12_000),
    followStatus: 'blocked',
    followerCount: 'many',
    visibility: { memories: false, gpxLibrary: null },
    stats: [],
  })!;
  expect(profile).toMatchObject({ name: 'Scarrowden member', followStatus: null, followerCount: 0 });
  expect(profile.bio).toHaveLength(10_000);
  expect(profile.visibility).toEqual({
    summitLog: true,
    challenges: true,
    activityStats: true,
    gpxLibrary: true,
    memories: false,
  });
});

test.each([
  [{}, false],
  [{ visibility: { activityStats: false } }, true],
  [{ isPrivate: true }, true],
  [{ isPrivate: true, canViewContent: true }, false],
])('the figures of %j are hidden: %s', (reply, isHidden) =>
  expect(hidesTotals(normalisePublicProfile(reply)!)).toBe(isHidden),
);

test('routes of a library need a number and a name', () => {
  const routes = [
    { id: 0, name: 'a' },
    { id: 2.5, name: 'b' },
    { id: '7', name: ' c ', completed: 1 },
    { id: 8, name: ' ' },
  ];
  expect(normaliseCommunityGpxLibrary({ routes, locked: 'yes' })).toEqual({
    name: 'User',
    locked: false,
    routes: [{ id: 7, name: 'c', completed: false, distance: 0, ascent: 0 }],
  });
});
