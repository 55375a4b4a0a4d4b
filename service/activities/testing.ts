const START = Date.parse('2026-05-09T08:30:00Z');

export const mapPoints = [
  { lat: 54.5803, lng: -3.1683, ele: 130, time: START, accuracy: 4 },
  { lat: 54.5745, lng: -3.17, ele: null, time: START + 600_000 },
  { lat: 54.5681, lng: -3.1713, ele: 451, time: START + 1_800_000, accuracy: 6, segmentBreak: true },
];

/** A walk as the app sends it. */
export const walk = {
  name: 'Before breakfast',
  generateName: false,
  matchedFells: ['Cat Bells'],
  activityType: 'hiking',
  durationSecs: 1800,
  distanceMetres: 1402,
  ascentMetres: 321,
  descentMetres: 0,
  isPrivate: true,
  mapPoints,
  description: 'Cold hands.',
};
