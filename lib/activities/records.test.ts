import { expect, test } from 'vitest';
import { normaliseActivityDetail } from './activityDetail';
import {
  normaliseActivityContext,
  normaliseActivityForecast,
  normaliseActivityMedia,
  normaliseActivityWeather,
} from './activityParts';
import { normaliseActivityGpxStats } from './gpxStats';

/** The phone's copies go through the same readers again, so a reader must not change its own result. */
test.each([
  [
    normaliseActivityDetail,
    {
      id: 42,
      name: ` ${'n'.repeat(600)}`,
      description: '  as written ',
      pace: ' 5:25 ',
      distance: '1200',
      ascent: null,
      completed: 'no',
      visibilitySettings: { map: true, pace: 'hidden' },
      mapPoints: {
        coordinates: [
          [-3.1, 54.5],
          [-3.1, 54.5],
          [-3, 54.6],
        ],
      },
      waypoints: [
        { latitude: 54.5, lon: -3.1 },
        { lat: 'up', latitude: 54.5, lng: -3 },
        { lat: 91, lng: 0 },
      ],
      baggedFells: [{}, { name: ' Skiddaw ', color: '#fff', isVandeleurLynam: 1, lat: null, lng: -3 }],
      participants: [{ id: 'a', name: '' }, { name: 'Nobody' }],
      user: {},
    },
    {
      id: '42',
      pace: '5:25',
      distance: 1200,
      ascent: 0,
      completed: true,
      visibilitySettings: { map: true },
      mapPoints: {
        line: [
          [-3.1, 54.5],
          [-3, 54.6],
        ],
      },
      waypoints: [{ name: 'Waypoint', lat: 54.5, lng: -3.1 }],
      baggedFells: [
        { id: 'fell-1', name: 'Skiddaw', isMunro: false, isVandeleurLynam: true, metres: null, lat: null },
      ],
      participants: [{ id: 'a', name: '' }],
      user: { id: null, name: 'Scarrowden member' },
    },
  ],
  [
    normaliseActivityGpxStats,
    {
      splits: [
        { km: 1, paceSeconds: 0 },
        { km: 2, paceSeconds: '600', elapsed: '20:00' },
      ],
      elevation: { points: [{ distKm: 0 }, { distKm: 1, ele: -4 }], minEle: -4 },
      heartRate: { chartPts: [120, 'x', -1, 140] },
      hrZones: { z1: 140, z2: -3 },
    },
    {
      splits: [{ km: 2, paceSeconds: 600, avgHr: 0 }],
      elevation: { points: [{ distKm: 1, ele: -4 }], minEle: 0 },
      heartRate: { avg: 0, chartPts: [120, 140] },
      hrZones: { z1: 100, z2: 0 },
    },
  ],
  [
    normaliseActivityContext,
    { companionSuggestions: [{ id: 3, matchScore: 1.7 }, {}], personalBest: { categories: ['Longest', 4] } },
    {
      companionSuggestions: [{ id: '3', userName: 'Scarrowden member', matchScore: 1 }],
      routeCommunity: [],
      personalBest: { categories: ['Longest'] },
    },
  ],
  [
    normaliseActivityWeather,
    { hours: [{ temp: -4.5 }] },
    { activityDate: null, hours: [{ time: '', code: 1, temp: -4.5, wind: null }] },
  ],
  [
    normaliseActivityForecast,
    { days: Array(40).fill({ maxTemp: null, precipProb: 130 }) },
    { days: Array(32).fill({ date: '', weatherCode: 1, maxTemp: null, minTemp: null, precipProb: 100 }) },
  ],
  [
    normaliseActivityMedia,
    [{ url: ' ' }, { src: '/p/1' }, { id: 8, url: '/p/8', caption: '' }],
    [
      { id: 'media-1', url: '/p/1' },
      { id: '8', caption: null },
    ],
  ],
] as [(raw: unknown) => unknown, unknown, object][])(
  '%o reads what comes, and its own result unchanged',
  (read, raw, expected) => {
    const record = read(raw);
    expect(record).toMatchObject(expected);
    expect(read(JSON.parse(JSON.stringify(record)))).toEqual(record);
  },
);

test('what is no record is null', () => {
  for (const raw of [null, [], 'x', { id: true }, { id: ' ' }])
    expect(normaliseActivityDetail(raw)).toBeNull();
  expect(normaliseActivityGpxStats([])).toBeNull();
});
