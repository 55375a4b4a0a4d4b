import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, it } from 'vitest';
import { normaliseScarrowdenAppUrl, tabAuthReturnRoute } from '@/lib/navigation/returnRoutes';

const ROOT = join(import.meta.dirname, '..');

/** Screens that no outside link can open: start, sign-in, and screens that belong to another screen. */
const CLOSED = ['', 'login', 'signup', 'auth/google', 'record-stub', 'activity/7/photos'];

/** Parameters for screens that show nothing without them. */
const PARAMS: Record<string, Record<string, string>> = {
  'guides/article': { categorySlug: 'kit', pageSlug: 'boots' },
};

const filesIn = (room: string) =>
  readdirSync(join(ROOT, room), { recursive: true, encoding: 'utf8' }).filter((file) => /\.tsx?$/.test(file));

const screens = filesIn('app')
  .filter((file) => /(^|\/)[^_+/]+\.tsx$/.test(file))
  .map((file) => ({
    isTab: file.startsWith('(tabs)/'),
    path: file
      .replace(/\(\w+\)\//g, '')
      .replace(/(?:(^|\/)index)?\.tsx$/, '')
      .replace(/\[\w+\]/g, '7'),
  }));

it('a link opens every screen, and a sign-in leads back to every tab', () => {
  const forgotten = screens.filter(({ path, isTab }) => {
    const params = PARAMS[path] ?? {};
    const query = new URLSearchParams(params).toString();
    const address = query ? `${path}?${query}` : path;
    const opened = normaliseScarrowdenAppUrl(`scarrowdenapp:///${address}`);
    const leadsBack = !isTab || tabAuthReturnRoute(`/${path}`, params) === opened;
    return opened?.replace('/(tabs)', '') !== `/${address}` || !leadsBack;
  });
  expect(forgotten.map(({ path }) => path).sort()).toEqual([...CLOSED].sort());
});

/** Finds the routes in the navigation calls of the source code. */
const WAYS = /\b(?:push|replace|reset|backTo|navigate|dismissTo|open)\(\s*(['`])(\/.*?)\1/g;

it('every route in the source code leads to a screen', () => {
  const files = ['components', 'lib', 'tasks'].flatMap((room) =>
    filesIn(room).map((file) => join(room, file)),
  );
  const lost = files
    .filter((file) => !file.includes('.test.'))
    .flatMap((file) => [...readFileSync(join(ROOT, file), 'utf8').matchAll(WAYS)].map(([, , way]) => way!))
    .filter((way) => {
      const path = way.replace(/\$\{[^}]*\}/g, '[^/]+').replace(/\?.*|\/\(\w+\)/g, '');
      return !screens.some((screen) => new RegExp(`^${path}/?$`).test(`/${screen.path}`));
    });
  expect(lost).toEqual([]);
});
