import { expect, test } from 'vitest';
import { WEB_BASE_URL } from '@/lib/api/address';
import { linkTarget, savedGuideDestination } from './guidePaths';

const CONTEXT = { categorySlug: 'skills', pageSlug: 'ice' };

test.each([
  ['/fells/helvellyn/', '/fell/helvellyn?from=guide&categorySlug=skills&pageSlug=ice'],
  ['/fells/a%20b?x=1#y', '/fell/a%20b?from=guide&categorySlug=skills&pageSlug=ice'],
  [
    '/account/hills/munros',
    '/classification/munros?from=guide&backLabel=Guide&categorySlug=skills&pageSlug=ice',
  ],
  ['/guides/regions/skye', '/guides/regions/skye'],
  ['/guides/routes/striding-edge', '/guides/routes/striding-edge'],
  ['/guides/skills/axe', '/guides/article?categorySlug=skills&pageSlug=axe'],
  ['/regions/a%2Fb%3Fc', '/region/a%2Fb%3Fc'],
  ['/routes/map', '/(tabs)/map'],
  ['/routes/123', '/activity/123'],
  ['/', '/(tabs)/'],
  ['/weather', '/weather'],
])('the link %s stays in the app', (url, route) => {
  expect(linkTarget(url, CONTEXT)).toEqual({ route });
});

test.each([
  ['/routes/abc', { page: `${WEB_BASE_URL}/routes/abc` }],
  ['/constructor/x', { page: `${WEB_BASE_URL}/constructor/x` }],
  ['/offers/50%', { page: `${WEB_BASE_URL}/offers/50%` }],
  ['https://www.metoffice.gov.uk/', { page: 'https://www.metoffice.gov.uk/' }],
  ['#section', 'invalid'],
  ['mailto:a@b.example', 'invalid'],
  ['http://plain.example/', 'invalid'],
  ['/fells/%zz', 'invalid'],
])('the link %s leads out of it or nowhere', (url, target) => {
  expect(linkTarget(url, CONTEXT)).toEqual(target);
});

test.each([
  ['/guides/routes/striding-edge/?a=1#b', 'route', '/guides/routes/striding-edge'],
  ['/guides', 'route', '/guides/routes/guides'],
  ['/guides/regions', 'article', '/guides/regions'],
  ['/guides/skills/axe/more', 'article', '/guides/article?categorySlug=skills&pageSlug=axe'],
  ['/guides/saved', 'article', null],
  ['/guides', 'article', null],
  ['https://scarrowden.example/guides/skills', 'article', null],
  ['/guides/%zz', 'article', null],
  [`/guides/${'x'.repeat(2048)}`, 'article', null],
])('the saved guide %s, a %s, is read at %s', (path, type, route) => {
  expect(savedGuideDestination(path, type)).toBe(route);
});
