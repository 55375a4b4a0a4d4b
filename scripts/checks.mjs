import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { runExpo, runTool, withTemporaryFolder } from './tools.mjs';

const total = { passed: 0, failed: 0 };

function report(name, seconds, { passed, failed }, output = '') {
  total.passed += passed;
  total.failed += failed;
  console.log(`${failed ? '✗' : '✓'} ${name} (${seconds.toFixed(1)} s)`);
  if (failed) console.log(output.trim());
}

/** Runs a check that passes or fails as a whole. Resolves to its result, or to undefined if it failed. */
export async function check(name, work) {
  const start = performance.now();
  const seconds = () => (performance.now() - start) / 1000;
  try {
    const result = await work();
    report(name, seconds(), { passed: 1, failed: 0 });
    return result;
  } catch (error) {
    report(name, seconds(), { passed: 0, failed: 1 }, error.stack);
  }
}

/** Runs Vitest, and counts each of its tests. */
export const tests = (name, args, env) =>
  withTemporaryFolder(async (folder) => {
    const start = performance.now();
    const file = join(folder, 'report.json');
    const reporters = ['--reporter=default', '--reporter=json', `--outputFile.json=${file}`];
    const output = await runTool('vitest', ['run', ...args, ...reporters], { quiet: true, env }).catch(
      (error) => error.stack,
    );
    let counts = { passed: 0, failed: 1 };
    try {
      const { numPassedTests, numFailedTests, success } = JSON.parse(readFileSync(file, 'utf8'));
      // If a test file can't be loaded, the run fails without a failed test.
      counts = { passed: numPassedTests, failed: Math.max(numFailedTests, success ? 0 : 1) };
    } catch {
      // Vitest ended before it could write its report.
    }
    report(
      `${name}: ${counts.passed} passed, ${counts.failed} failed`,
      (performance.now() - start) / 1000,
      counts,
      output,
    );
  });

export async function types() {
  // Generates types for the app's routes, so that the compiler can check links.
  await runExpo(['customize', 'tsconfig.json']);
  await runTool('tsc', ['--noEmit'], { quiet: true });
}

export const lint = () => runTool('biome', ['ci', '.'], { quiet: true });

export function finish() {
  console.log(`\n${total.passed} passed, ${total.failed} failed`);
  process.exitCode = total.failed ? 1 : 0;
}
