import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

/** Gives the tests their own temporary folder. It is deleted at the end, even if a process was killed. */
export default function keepTemporaryFilesTogether() {
  const folder = mkdtempSync(join(tmpdir(), 'scarrowden-tests-'));
  process.env.TMPDIR = folder;
  return () => rmSync(folder, { recursive: true, force: true });
}
