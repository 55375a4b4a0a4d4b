import { describe, expect, it } from 'vitest';
import { apiErrorMessage, isCustomerSafeErrorMessage, responseMessage } from './errors';

const SERVER_TROUBLE = 'Scarrowden is having trouble right now. Please try again shortly.';

describe('what a walker may read', () => {
  it.each([
    ['Route not found', true],
    ['  Slow down  ', true],
    ['', false],
    ['a'.repeat(241), false],
    ['Two\nlines', false],
    ['Calling the "open" function has failed', false],
    ['undefined is not a function', false],
    ['Upload failed (413)', false],
    ['feed returned 500', false],
    ['Something failed 503', false],
  ])('%j: %s', (text, safe) => expect(isCustomerSafeErrorMessage(text)).toBe(safe));

  it.each([
    [new Error('Invalid authentication response'), 'Invalid authentication response'],
    [new SyntaxError("Unexpected token '<', is not valid JSON"), 'Fallback'],
    [new RangeError('Invalid array length'), 'Fallback'],
    ['a text, not an error', 'Fallback'],
  ])('%s', (error, message) => expect(apiErrorMessage(error, 'Fallback')).toBe(message));
});

it.each([
  ['{"message":" Route not found "}', 500, 'Route not found'],
  ['{"message":12,"error":"Safe text"}', 500, SERVER_TROUBLE],
  ['{"message":"Upload failed (500)"}', 502, SERVER_TROUBLE],
  ['<html>', 404, 'The requested item could not be found.'],
  ['Slow down', 429, 'Slow down'],
  ['null', 409, 'The request could not be completed. Please try again.'],
])('reads %s with status %i', (body, status, message) => expect(responseMessage(body, status)).toBe(message));
