import { describe, expect, it } from 'vitest';
import {
  normaliseSafeHttpsUrl,
  normaliseSafeStravaAuthorisationUrl,
  normaliseSafeWikipediaUrl,
} from './links';
import { authenticatedMediaSource, localDeviceMediaSource } from './media';

const BASE = 'https://scarrowden.example';

it.each([
  [' /uploads/a b.jpg ', BASE, `${BASE}/uploads/a%20b.jpg`],
  ['HTTPS://Elsewhere.example:443/a', BASE, 'https://elsewhere.example/a'],
  ['http://scarrowden.example/a.jpg', BASE, null],
  ['//elsewhere.example/a.jpg', BASE, null],
  ['/\\elsewhere.example/a.jpg', BASE, null],
  ['uploads/a.jpg', BASE, null],
  ['data:image/png;base64,AAAA', BASE, null],
  ['javascript:alert(1)', BASE, null],
  ['https://walker:secret@scarrowden.example/a', BASE, null],
  ['', BASE, null],
  [12, BASE, null],
  ['/a.jpg', 'http://localhost:8081', 'http://localhost:8081/a.jpg'],
  ['http://localhost:9000/a.jpg', 'http://localhost:8081', null],
  ['/a.jpg', 'http://scarrowden.example', null],
])('%j on %s: %s', (value, base, address) => expect(normaliseSafeHttpsUrl(value, base)).toBe(address));

it.each([
  ['https://www.strava.com/oauth/authorize?client_id=1', true],
  ['https://www.strava.com/oauth/authorize/../token', false],
  ['https://strava.com.elsewhere.example/oauth/authorize', false],
  ['https://www.strava.com:8443/oauth/authorize', false],
])('lets Strava ask for access at its own page only: %s', (link, isAllowed) =>
  expect(normaliseSafeStravaAuthorisationUrl(link)).toBe(isAllowed ? link : null),
);

it.each([
  ['https://en.wikipedia.org/wiki/Ben_Nevis', true],
  ['https://en.wikipedia.org/w/index.php', false],
  ['https://en.m.wikipedia.org/wiki/Ben_Nevis', false],
])('opens articles of Wikipedia only: %s', (link, isAllowed) =>
  expect(normaliseSafeWikipediaUrl(link)).toBe(isAllowed ? link : null),
);

describe('the session token', () => {
  it.each([
    ['/api/photos/12/content', true],
    ['/api/photos/12/content?size=large', true],
    ['https://www.scarrowden.example/api/photos/12/content', true],
    ['/api/static-maps/activities/12', true],
    ['/api/static-maps/previews?points=1', true],
    ['/api/static-maps/previews/x', false],
    ['/api/photos/12/thumb', false],
    ['/api/photos/12/content/../thumb', false],
    ['https://elsewhere.example/api/photos/12/content', false],
    ['https://scarrowden.example:8443/api/photos/12/content', false],
    ['https://www.www.scarrowden.example/api/photos/12/content', false],
  ])('%s: %s', (address, goesAlong) => {
    const { uri, headers } = authenticatedMediaSource(address, 'abc', BASE);
    expect(uri).toMatch(/^https:/);
    expect(headers).toEqual(goesAlong ? { Authorization: 'Bearer abc' } : undefined);
  });

  it('isn’t sent to a refused address', () => {
    expect(authenticatedMediaSource('http://scarrowden.example/api/photos/12/content', 'abc', BASE)).toEqual({
      uri: '',
    });
  });
});

it.each([
  ['file:///photo.jpg', 'file:///photo.jpg'],
  ['PH://1', 'PH://1'],
  ['https://scarrowden.example/photo.jpg', ''],
])("takes the phone's own pictures: %s", (uri, result) =>
  expect(localDeviceMediaSource(uri)).toEqual({ uri: result }),
);
