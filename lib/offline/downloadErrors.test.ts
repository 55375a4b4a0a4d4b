import { expect, it } from 'vitest';
import {
  formatErrorForLog,
  offlineMapRetryDelayMs,
  offlineMapRetryStatus,
  offlineMapUserError,
} from './downloadErrors';

it.each([
  ['HTTP 503', 1, 15_000],
  ['http status code 429', 6, 480_000],
  ['HTTP429', 1, 15_000],
  ['The request timed out.', 2, 30_000],
  ['Unable to resolve host "tiles.example": No address associated with hostname', 1, 15_000],
  ['Software caused connection abort', 1, 15_000],
  ['HTTP 503', 7, null],
  ['HTTP 503', 0, null],
  ['HTTP 404', 1, null],
  ['HTTP 5031', 1, null],
  ['NetworkError', 1, null],
  ['Error 429', 1, null],
])('%s, attempt %d: waits %j ms', (error, attempt, delay) =>
  expect(offlineMapRetryDelayMs(error, attempt)).toBe(delay),
);

it('says what it waits for', () => {
  expect(offlineMapRetryStatus('HTTP 429', 480_000)).toBe(
    'Map service busy · retrying automatically in 480s',
  );
  expect(offlineMapRetryStatus('timeout', 200)).toBe('Connection interrupted · retrying automatically in 1s');
});

it.each([
  ['HTTP 429', /stayed busy/],
  ['HTTP 502', /temporarily unavailable/],
  ['Socket timeout', /connection was interrupted/],
  ['disk full', /^This area could not be saved\. Remove it and try again\.$/],
  [null, /could not be saved/],
])('tells a walker of %j', (error, sentence) => expect(offlineMapUserError(error)).toMatch(sentence));

it.each([
  [Object.assign(new Error('Disk full'), { stack: 'at start' }), 'Disk full | at start'],
  [{ message: ' No tiles ' }, 'No tiles'],
  [{ code: 7 }, '{"code":7}'],
  [42, '42'],
  [' ', 'Unknown error'],
  [undefined, 'Unknown error'],
])('logs %o as it was thrown', (thrown, text) => expect(formatErrorForLog(thrown)).toBe(text));
