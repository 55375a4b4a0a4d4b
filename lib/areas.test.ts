import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, it } from 'vitest';

/** The areas from the ground up: each may import those before it. */
const FLOORS =
  'api storage navigation session ui changes files updates weather hills forum settings tools routes guides maps activities recording offline community notifications account messages imports'.split(
    ' ',
  );

it('an area imports only those below it; types tie nothing', () => {
  const files = readdirSync(__dirname, { recursive: true, encoding: 'utf8' }).filter(
    (file) => /\/.*\.tsx?$/.test(file) && !/\.test\.|testing\//.test(file),
  );
  const upward = files.flatMap((file) => {
    const floor = FLOORS.indexOf(file.split('/')[0]!);
    const text = readFileSync(join(__dirname, file), 'utf8');
    return [...text.matchAll(/^(?:import|export) (?!type )[^;]*?from '@\/lib\/([^/']+)\/[^']+'/gm)]
      .filter(([, area]) => FLOORS.indexOf(area!) >= floor)
      .map(([line]) => `${file}: ${line}`);
  });
  expect(upward).toEqual([]);
});
