import { mkdtempSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { build } from 'esbuild';
import { chromium } from 'playwright-core';
import { startService } from '../../service/server';
import { phoneStorage, register } from '../../tests/browser/support/account';

const ROUNDS = 7;
const webFolder = process.env.WEB_FOLDER as string;

/** One View with one Text, the least that React Native can show in a browser. */
async function emptyPage(): Promise<string> {
  const folder = mkdtempSync(join(tmpdir(), 'scarrowden-empty-'));
  await build({
    stdin: {
      contents: `import { AppRegistry, Text, View } from 'react-native';
        import { createElement as h } from 'react';
        AppRegistry.registerComponent('empty', () => () => h(View, null, h(Text, null, 'Ready')));
        AppRegistry.runApplication('empty', { rootTag: document.getElementById('root') });`,
      resolveDir: process.cwd(),
    },
    bundle: true,
    minify: true,
    define: { 'process.env.NODE_ENV': '"production"', global: 'globalThis' },
    alias: { 'react-native': 'react-native-web' },
    outfile: join(folder, 'empty.js'),
  });
  writeFileSync(
    join(folder, 'index.html'),
    '<!doctype html><div id="root"></div><script src="/empty.js" defer></script>',
  );
  return folder;
}

function entrySize(folder: string): number {
  const scripts = join(folder, '_expo/static/js/web');
  const page = readFileSync(join(folder, 'index.html'), 'utf8');
  return readdirSync(scripts)
    .filter((name) => page.includes(`${name}" defer`))
    .reduce((sum, name) => sum + gzipSync(readFileSync(join(scripts, name))).length, 0);
}

const median = (values: number[]) => values.sort((a, b) => a - b)[values.length >> 1] as number;

const browser = await chromium.launch({
  executablePath: process.env.CHROMIUM,
  args: ['--disable-background-networking'],
});

/** Median time from the start of the navigation until an element is shown, each time with an empty cache. */
async function time(
  address: string,
  selector: string,
  storageState?: ReturnType<typeof phoneStorage>,
): Promise<number> {
  const times: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    const context = await browser.newContext({ viewport: { width: 412, height: 892 }, storageState });
    const page = await context.newPage();
    await page.goto(address, { waitUntil: 'commit' });
    // Checks in the page itself, at every frame. A locator would check only every tenth of a second.
    const shownAt = await page.waitForFunction(
      (wanted) => document.querySelector(wanted)?.getClientRects().length && performance.now(),
      selector,
    );
    times.push(Number(await shownAt.jsonValue()));
    await context.close();
  }
  return median(times);
}

const empty = await startService({ port: 0, webFolder: await emptyPage() });
const app = await startService({ port: 0, webFolder });
try {
  const baseline = await time(empty.origin, '#root > *');
  const signIn = await time(`${app.origin}/login`, '[aria-label="Sign in"]');
  const signedIn = phoneStorage(app.origin, await register(app.origin));
  const tabs = await time(app.origin, '[aria-label="Feed tab"]', signedIn);
  console.log(`entry bundle, zipped: ${Math.round(entrySize(webFolder) / 1024)} kB`);
  console.log(`empty page: ${baseline.toFixed(0)} ms`);
  console.log(`sign-in screen: ${signIn.toFixed(0)} ms, ${(signIn / baseline).toFixed(2)} × the empty page`);
  console.log(`tab bar: ${tabs.toFixed(0)} ms, ${(tabs / baseline).toFixed(2)} × the empty page`);
} finally {
  await browser.close();
  await empty.close();
  await app.close();
}
