import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

/** What the tests write for a moment goes with them, also when one of their processes was killed. */
export default function keepTemporaryFilesTogether() {
  const folder = mkdtempSync(join(tmpdir(), 'scarrowden-tests-'));
  process.env.TMPDIR = folder;
  return () => rmSync(folder, { recursive: true, force: true });
}
