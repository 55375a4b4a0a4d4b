import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { type Browser, chromium, type Page } from 'playwright-core';
import { afterAll, beforeAll, onTestFinished } from 'vitest';
import type { AppOptions } from '../../../service/app';
import { startService } from '../../../service/server';
import { type Account, phoneStorage, register } from './account';

const RESULTS = join(import.meta.dirname, '../../../test-results');

interface PhoneOptions {
  /** This account is already signed in on the phone and has seen the tour. */
  signedInAs?: Account;
}

interface Request {
  method?: string;
  body?: unknown;
}

/**
 * Runs the app for the tests of one file. Call it at the top of the file. It starts a browser, and the
 * practice service with the built app on a free port and with its own database. Each `phone()` is a new
 * browser window of 412 × 892 pixels, which closes when its test ends. An uncaught error in the app fails the
 * test, and a failed test leaves a screenshot in test-results/. The options are those of the service.
 */
export function testApp(options: AppOptions = {}) {
  let service: Awaited<ReturnType<typeof startService>>;
  let browser: Browser;

  beforeAll(async () => {
    const { CHROMIUM, WEB_FOLDER } = process.env;
    if (!CHROMIUM || !WEB_FOLDER)
      throw new Error('Name the browser in CHROMIUM and the built app in WEB_FOLDER');
    service = await startService({ port: 0, webFolder: WEB_FOLDER, smallDemonstration: true, ...options });
    browser = await chromium.launch({
      executablePath: CHROMIUM,
      // Emulates a graphics card for maps only. Doing so for whole pages takes a third more CPU time.
      args: ['--enable-unsafe-swiftshader', '--disable-background-networking'],
    });
  });
  afterAll(async () => {
    await browser?.close();
    await service?.close();
  });

  return {
    /** The service's address, without a trailing "/". */
    get origin() {
      return service.origin;
    },
    /** The service's own database, for changes that no screen can make. */
    get database() {
      return service.database;
    },
    /** Creates a new account on the service. */
    register: (details?: Partial<Account>) => register(service.origin, details),

    /** Sends a request as another phone of this account would. Throws if the service refuses it. */
    async ask<Reply>({ token }: Account, path: string, { method = 'GET', body }: Request = {}) {
      const reply = await fetch(`${service.origin}/api/mobile${path}`, {
        method,
        headers: { Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' },
        body: body === undefined ? undefined : JSON.stringify(body),
      });
      if (!reply.ok) throw new Error(`${method} ${path}: ${reply.status} ${await reply.text()}`);
      return (await reply.json()) as Reply;
    },

    async phone({ signedInAs }: PhoneOptions = {}): Promise<Page> {
      const context = await browser.newContext({
        baseURL: service.origin,
        viewport: { width: 412, height: 892 },
        hasTouch: true,
        locale: 'en-GB',
        timezoneId: 'Europe/London',
        storageState: signedInAs && phoneStorage(service.origin, signedInAs),
      });
      context.setDefaultTimeout(15_000);
      const page = await context.newPage();
      const uncaught: Error[] = [];
      page.on('pageerror', (error) => uncaught.push(error));
      onTestFinished(async ({ task }) => {
        if (task.result?.state === 'fail') {
          mkdirSync(RESULTS, { recursive: true });
          await page.screenshot({ path: join(RESULTS, `${task.name.replace(/\W+/g, '-')}.png`) });
        }
        await context.close();
        if (uncaught[0]) throw uncaught[0];
      });
      return page;
    },
  };
}
