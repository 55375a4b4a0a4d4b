import { spawn } from 'node:child_process';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import { build } from 'esbuild';
import Sqlite from 'libsql';
import { beforeAll, expect, it } from 'vitest';
import { distanceM } from '@/lib/geo';
import type { KmSplit, RecoveryStatus, TrackPoint } from '@/lib/recording/types';

const PHONES = 5;
const KILLS_PER_PHONE = 4;
const program = join('node_modules', '.cache', 'kill-test', 'runner.mjs');

interface Start {
  status: RecoveryStatus;
  points: TrackPoint[];
  distanceM: number;
  splits: KmSplit[];
}

beforeAll(async () => {
  await build({
    entryPoints: ['tasks/testing/runner.ts'],
    outfile: program,
    bundle: true,
    platform: 'node',
    format: 'esm',
    packages: 'external',
    resolveExtensions: ['.node.ts', '.ts', '.json'],
    logLevel: 'error',
  });
});

/** Runs the app from the given second on, and kills it at a random moment. */
async function runAndKill(folder: string, fromSecond: number, clockOffsetMs = 0) {
  const env = {
    ...process.env,
    SCARROWDEN_FILES: folder,
    SECOND: String(fromSecond),
    CLOCK_OFFSET_MS: String(clockOffsetMs),
  };
  const app = spawn(process.execPath, [program], { env, stdio: ['ignore', 'pipe', 'inherit'] });
  let start: Start | undefined;
  let last = { accepted: 0, second: fromSecond };
  let batchesLeft = 10 + Math.floor(Math.random() * 60);
  for await (const line of createInterface(app.stdout)) {
    const message = JSON.parse(line);
    if (start) last = message;
    else start = message;
    if (--batchesLeft === 0) setTimeout(() => app.kill('SIGKILL'), Math.random() * 10);
  }
  if (!start) throw new Error('The app did not start.');
  return { start, last };
}

const lengthOf = (points: readonly TrackPoint[]) =>
  points.reduce((sum, point, index) => {
    const previous = points[index - 1];
    return previous && !point.segmentBreak ? sum + distanceM(previous, point) : sum;
  }, 0);

/** The length of the track as the ledger has it, and as calculated from the ledger's points. */
function lengthsInLedger(folder: string): [number, number] {
  const database = new Sqlite(join(folder, 'documents', 'scarrowden-recordings.db'));
  const points = database.prepare(
    'SELECT lat, lng, nullif(segment_break, 0) AS segmentBreak FROM recording_points ORDER BY sequence',
  );
  const session = database.prepare('SELECT distance_m FROM recording_sessions').raw();
  const lengths = [...(session.get() as [number]), lengthOf(points.all() as TrackPoint[])] as [
    number,
    number,
  ];
  database.close();
  return lengths;
}

it('finds every accepted fix again after a kill at any moment, and records on', async () => {
  const onePhone = async () => {
    const folder = mkdtempSync(join(tmpdir(), 'scarrowden-kill-'));
    let accepted = 0;
    let second = 0;
    for (let kill = 0; kill <= KILLS_PER_PHONE; kill++) {
      const { start, last } = await runAndKill(folder, second);
      expect(start.status).toBe(kill === 0 ? 'none' : 'live');
      // Points accepted at the moment of the kill may be lost, but none before it.
      expect(start.points.length).toBeGreaterThanOrEqual(accepted);
      expect(start.distanceM).toBeCloseTo(lengthOf(start.points), 6);
      expect(start.splits.map(({ km }) => km)).toEqual(start.splits.map((_, index) => index + 1));
      expect(start.splits.length).toBe(Math.floor(start.distanceM / 1000));
      expect(last.accepted).toBeGreaterThan(start.points.length);

      const [total, length] = lengthsInLedger(folder);
      expect(total).toBeCloseTo(length, 6);
      accepted = last.accepted;
      // The phone's clock goes on while the app is dead.
      second = last.second + 20;
    }
    rmSync(folder, { recursive: true });
  };
  await Promise.all(Array.from({ length: PHONES }, onePhone));
}, 60_000);

it('finds every accepted fix again when the clock has been set back since', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'scarrowden-kill-'));
  const { last } = await runAndKill(folder, 0);
  const { start } = await runAndKill(folder, last.second + 20, -86_400_000);
  expect(start.status).toBe('live');
  expect(start.points.length).toBeGreaterThanOrEqual(last.accepted);
  rmSync(folder, { recursive: true });
}, 60_000);

it('records on after the ledger was damaged, and keeps every fix again', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'scarrowden-kill-'));
  const first = await runAndKill(folder, 0);
  const database = join(folder, 'documents', 'scarrowden-recordings.db');
  writeFileSync(database, 'The end of a bad card. '.repeat(1000));
  for (const part of ['-wal', '-shm']) rmSync(database + part, { force: true });
  const second = await runAndKill(folder, first.last.second + 20);
  expect(second.start.status).toBe('live');
  const third = await runAndKill(folder, second.last.second + 20);
  expect(third.start.points.length).toBeGreaterThanOrEqual(second.last.accepted);
  rmSync(folder, { recursive: true });
}, 60_000);
