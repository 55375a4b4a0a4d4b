import { expect, test } from 'vitest';
import { reportedPage } from './report';

test.each([
  ['/fells/Ben-Nevis-2', 'fell', 'fells/Ben-Nevis-2'],
  ['/fells/ben_nevis', 'fell', 'fell'],
  ['/fells/a/b', 'feed', 'feed'],
  ['/fells/', '', 'app'],
  ['x/fells/a', '', 'app'],
])('a report from %s, opened by "%s", names %s', (pagePath, from, page) => {
  expect(reportedPage(pagePath, from)).toBe(`scarrowdenapp://${page}`);
});
