import { expect, test } from 'vitest';
import { elevationProfile } from './elevationProfile';

const samples = (...altitudes: number[]) => altitudes.map((ele, time) => ({ ele, time }));

test('the lowest altitude stands on the floor, the highest under the top, each with its metres beside it', () => {
  const profile = elevationProfile(samples(200.4, 250, 300.6), 372)!;
  expect(profile.line).toMatch(/^M42,100L203,55\.4\d*L364,10$/);
  expect(profile.area).toMatch(/^M42,100L42,100L.*L364,10L364,100Z$/);
  expect(profile.newest).toEqual({ x: 364, y: 10 });
  expect(profile.labels.map(({ text }) => text)).toEqual(['200m', '251m', '301m']);
});

test('level ground is a line along the floor, and a narrow screen still gets a readable chart', () => {
  const profile = elevationProfile(samples(80, 80), 220)!;
  expect(profile.width).toBe(240);
  expect(profile.line).toBe('M42,100L232,100');
});

test('on nearly level ground each label stays beside its grid line', () => {
  const { labels } = elevationProfile(samples(200.5, 200.8), 372)!;
  expect(labels.map(({ y }) => Math.round(y))).toEqual([104, 59, 14]);
});

test('one altitude is no profile yet', () => {
  expect(elevationProfile(samples(80), 372)).toBeNull();
});
