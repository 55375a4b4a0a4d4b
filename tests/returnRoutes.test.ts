import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { expect, it } from 'vitest';
import { normaliseScarrowdenAppUrl, tabAuthReturnRoute } from '@/lib/navigation/returnRoutes';

/** The start, the way in, and what opens only from another screen: nothing from outside leads there. */
const CLOSED = ['', 'login', 'signup', 'auth/google', 'record-stub', 'activity/7/photos'];

/** Screens that say nothing without their parameters. */
const PARAMS: Record<string, Record<string, string>> = {
  'guides/article': { categorySlug: 'kit', pageSlug: 'boots' },
};

const screens = readdirSync(join(import.meta.dirname, '../app'), { recursive: true, encoding: 'utf8' })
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
