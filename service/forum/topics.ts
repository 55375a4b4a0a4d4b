export const TOPICS = new Map([
  ['route-advice', 'Route Advice'],
  ['hiking', 'Hiking'],
  ['running', 'Running'],
  ['dogs', 'Dogs'],
  ['navigation', 'Navigation'],
  ['safety', 'Safety'],
  ['wild-camping', 'Wild Camping'],
  ['gear-kit', 'Gear & Kit'],
  ['routes-gpx', 'Routes & GPX'],
  ['weather-conditions', 'Weather & Conditions'],
  ['wildlife-nature', 'Wildlife & Nature'],
  ['general-chat', 'General Chat'],
]);

export const CATEGORIES = new Map([
  ['route-advice', { name: 'Route Advice', color: '#5d7a52' }],
  ['gpx-routes', { name: 'GPX Routes', color: '#38bdf8' }],
  ['gear-kit', { name: 'Gear & Kit', color: '#fb923c' }],
  ['weather', { name: 'Weather', color: '#60a5fa' }],
  ['general', { name: 'General', color: '#a78bfa' }],
]);
