import { expect, test } from 'vitest';
import { NEW_ZONE, passwordProblem, readPhysicalInfo, readZone } from './forms';

const BODY = { weightKg: '', heightCm: '', age: '', gender: 'female' };

test.each([
  [{}, { weightKg: null, heightCm: null, age: null }],
  [
    { weightKg: '30', heightCm: '250', age: '34.0' },
    { weightKg: 30, heightCm: 250, age: 34 },
  ],
])('physical info of %s is sent', (texts, body) => {
  expect(readPhysicalInfo({ ...BODY, ...texts })).toEqual({ body: { ...body, gender: 'female' } });
});

test.each([
  [{ weightKg: '29.9', age: '12' }, 'Check your weight'],
  [{ weightKg: '75,5' }, 'Check your weight'],
  [{ weightKg: ' ' }, 'Check your weight'],
  [{ heightCm: '251' }, 'Check your height'],
  [{ age: '34.5' }, 'Check your age'],
])('physical info of %s is refused', (texts, title) => {
  expect(readPhysicalInfo({ ...BODY, ...texts }).problem?.title).toBe(title);
});

test.each([
  [
    { lat: '54.5794', lng: '-3.4091' },
    { label: 'Home', lat: 54.5794, lng: -3.4091, radiusMetres: 200 },
  ],
  [
    { lat: ' 54,5794', lng: '-3,4091 ', label: ' ' },
    { label: 'Home', lat: 54.5794, lng: -3.4091 },
  ],
  [
    { lat: '-90', lng: '180', radius: '50' },
    { lat: -90, lng: 180, radiusMetres: 50 },
  ],
])('a zone typed as %s lies where it should', (texts, body) => {
  expect(readZone({ ...NEW_ZONE, ...texts }).body).toMatchObject(body);
});

test.each([
  [{ lat: '54x', lng: '-3' }, 'Check the location'],
  [{ lat: '54,57,94', lng: '-3' }, 'Check the location'],
  [{ lat: '', lng: '-3' }, 'Check the location'],
  [{ lat: '90.0001', lng: '-3' }, 'Check the location'],
  [{ lat: '54', lng: '-3', radius: '' }, 'Check the radius'],
  [{ lat: '54', lng: '-3', radius: '501' }, 'Check the radius'],
])('a zone typed as %s is refused', (texts, title) => {
  expect(readZone({ ...NEW_ZONE, ...texts }).problem?.title).toBe(title);
});

test.each([
  ['', 'x'.repeat(12), '', 'Check your password'],
  ['old', 'x'.repeat(11), 'x'.repeat(11), 'Check your password'],
  ['old', 'x'.repeat(65), 'x'.repeat(65), 'Check your password'],
  ['old', `${'x'.repeat(12)} `, 'x'.repeat(12), 'Passwords do not match'],
  ['old', 'x'.repeat(64), 'x'.repeat(64), undefined],
])('a change from "%s" to %s, %s', (currentPassword, newPassword, confirmation, title) => {
  expect(passwordProblem({ currentPassword, newPassword, confirmation })?.title).toBe(title);
});
