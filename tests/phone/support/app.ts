import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, onTestFailed, onTestFinished, vi } from 'vitest';
import type { AppOptions } from '../../../service/app';
import { DEMONSTRATION_ACCOUNT } from '../../../service/demonstration/content';
import { startService } from '../../../service/server';
import { type Account, sessionKeys } from '../../browser/support/account';
import type { Device, Launch } from '../native/device';
import { startApp } from './phone';

const PATIENCE = { timeout: 15_000, interval: 10 };
const QUIET_MS = 50;
const QUIET_LOOKS = 3;

interface SignIn {
  token: string;
  user: { id: number; name: string; email: string };
}

/** Adds functions for what a user sees and does in the running app. */
function inHand(app: ReturnType<typeof startApp>) {
  const { views } = app;
  /**
   * Repeats `look` until it finds something. If it never does, the error lists what is on the screen instead.
   */
  const find = <Found>(what: string, look: () => Found | undefined | null | false) =>
    vi.waitFor(() => {
      const found = look();
      if (found) return found;
      throw new Error(
        `${what} isn't there. On the screen:\n${[app.dialog()?.title, ...views.texts()].join('\n')}`,
      );
    }, PATIENCE);

  /** Waits until every reply has arrived and nothing has changed for a moment. */
  function settled() {
    const start = performance.now();
    let quietLooks = 0;
    return vi.waitFor(() => {
      const isQuiet = performance.now() - Math.max(start, app.quietSince()) > QUIET_MS;
      quietLooks = isQuiet ? quietLooks + 1 : 0;
      // One quiet look isn't enough: on a busy machine, the app's next step may still be waiting.
      if (quietLooks < QUIET_LOOKS) throw new Error('The screen goes on changing');
    }, PATIENCE);
  }

  return {
    ...app,
    settled,
    sees: (text: string) => find(text, () => views.texts().some((shown) => shown.includes(text))),
    async press(name: string | RegExp) {
      // A real user also waits until the screen has stopped changing.
      await settled();
      const isMeant = ({ label }: { label: string }) =>
        typeof name === 'string' ? label === name : name.test(label);
      views.press((await find(`The button ${name}`, () => views.buttons().find(isMeant))).view);
    },
    /** Presses a button of the dialog with this title. */
    async answer(title: string, button: string) {
      const dialog = await find(`The dialog ${title}`, () => app.dialog()?.title === title && app.dialog());
      expect([...dialog.buttons.keys()]).toContain(button);
      dialog.buttons.get(button)!();
      await settled();
    },
  };
}

export type App = ReturnType<typeof inHand>;

/**
 * Plays phones for the tests of one file, with their own practice service. Call it at the top of the file. An
 * error or a warning from the app fails the test. The options are those of the service.
 */
export function testPhones(options: AppOptions = {}) {
  let service: Awaited<ReturnType<typeof startService>>;
  let account: Omit<Account, 'password'>;

  /** Sends a request as another phone of the same user would. */
  async function ask<Reply>(path: string, body?: object): Promise<Reply> {
    const reply = await fetch(`${service.origin}/api/mobile${path}`, {
      method: body ? 'POST' : 'GET',
      headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${account?.token}` },
      body: body && JSON.stringify(body),
    });
    if (!reply.ok) throw new Error(`${path}: ${reply.status} ${await reply.text()}`);
    return (await reply.json()) as Reply;
  }

  beforeAll(async () => {
    service = await startService({ port: 0, smallDemonstration: true, ...options });
    const { token, user } = await ask<SignIn>('/login', DEMONSTRATION_ACCOUNT);
    account = { ...user, id: String(user.id), token };
  });
  afterAll(() => service?.close());

  return {
    ask,
    /** Creates a new phone. The demonstration's user is signed in on it, unless `signedIn` is false. */
    phone({ signedIn = true } = {}) {
      const device: Device = {
        folder: mkdtempSync(join(tmpdir(), 'phone-')),
        keys: new Map(signedIn ? Object.entries(sessionKeys(account)) : []),
        permissions: { granted: new Set(), refusals: {}, refuses: new Set(), asked: [] },
        locationTasks: new Set(),
        photos: [],
        isOnline: true,
        opened: [],
      };
      return {
        device,
        /** Starts the app. It runs until `end()` is called or the test is over. */
        open(launch: Launch = {}): App {
          const app = startApp(device, service.origin, launch);
          onTestFinished(() => {
            app.end();
            expect(app.takeComplaints()).toEqual([]);
          });
          // After a library update, the app may call functions that aren't played yet. This lists them.
          onTestFailed(() => console.log(`Did nothing when asked to: ${[...app.unplayed].join(', ')}`));
          return inHand(app);
        },
      };
    },
  };
}
