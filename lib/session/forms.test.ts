import { expect, test } from 'vitest';
import { signUpProblem } from './forms';

const good = {
  name: 'Isla Fern',
  email: ' Isla@Example.com ',
  password: 'over the hill',
  confirmation: 'over the hill',
};

test.each([
  [{}, null],
  [{ name: '   ' }, 'Please enter your full name.'],
  [{ name: 'x'.repeat(51) }, 'Use no more than 50 characters for your name.'],
  [{ name: ` ${'x'.repeat(50)} ` }, null],
  [{ email: ' ' }, 'Please enter your email address.'],
  [{ email: 'isla@example' }, 'Please enter a valid email address.'],
  [{ password: 'eleven char', confirmation: '' }, 'Use at least 12 characters.'],
  [{ password: 'x'.repeat(65) }, 'Use no more than 64 characters.'],
  [{ password: 'x'.repeat(64), confirmation: 'x'.repeat(64) }, null],
  [{ confirmation: 'Over the hill' }, 'Your passwords do not match.'],
])('a sign-up form with %o says %s', (change, problem) => {
  expect(signUpProblem({ ...good, ...change })).toBe(problem);
});
