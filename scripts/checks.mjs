import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { runTool } from './tools.mjs';

const total = { passed: 0, failed: 0 };

function report(name, seconds, { passed, failed }, output = '') {
  total.passed += passed;
  total.failed += failed;
  console.log(`${failed ? '✗' : '✓'} ${name} (${seconds.toFixed(1)} s)`);
  if (failed) console.log(output.trim());
}

/** A check that passes or fails as a whole. */
export async function check(name, work) {
  const start = performance.now();
  const seconds = () => (performance.now() - start) / 1000;
  try {
    await work();
    report(name, seconds(), { passed: 1, failed: 0 });
  } catch (error) {
    report(name, seconds(), { passed: 0, failed: 1 }, error.output ?? String(error.stack ?? error));
  }
}

/** A run of Vitest, whose tests count one by one. */
export async function tests(name, args, env = {}) {
  const start = performance.now();
  const folder = mkdtempSync(join(tmpdir(), 'scarrowden-report-'));
  const file = join(folder, 'report.json');
  let output = '';
  try {
    output = await runTool(
      'vitest',
      ['run', ...args, '--reporter=default', '--reporter=json', `--outputFile.json=${file}`],
      {
        quiet: true,
        env,
      },
    );
  } catch (error) {
    output = error.output ?? String(error);
  }
  let counts = { passed: 0, failed: 1 };
  try {
    const { numPassedTests, numFailedTests, success } = JSON.parse(readFileSync(file, 'utf8'));
    // A file that can't be loaded fails the run without a failed test.
    counts = { passed: numPassedTests, failed: Math.max(numFailedTests, success ? 0 : 1) };
  } catch {}
  rmSync(folder, { recursive: true, force: true });
  report(
    `${name}: ${counts.passed} passed, ${counts.failed} failed`,
    (performance.now() - start) / 1000,
    counts,
    output,
  );
}

export async function types() {
  // Writes the types of the routes, which the compiler then holds links to.
  await runTool('expo', ['customize', 'tsconfig.json'], { quiet: true, env: { CI: '1' } });
  await runTool('tsc', ['--noEmit'], { quiet: true });
}

export const lint = () => runTool('biome', ['ci', '.'], { quiet: true });

export function finish() {
  console.log(`\n${total.passed} passed, ${total.failed} failed`);
  process.exitCode = total.failed ? 1 : 0;
}
