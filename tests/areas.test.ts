import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { expect, it } from 'vitest';

const ROOT = join(import.meta.dirname, '..');

/** The areas of each folder and the files beside them, lowest first. Each may import only those before it. */
const AREAS = {
  lib: `activityTypes async messageOf signal confirm position api geo navigation storage session ui changes files updates weather
    forum hills tools guides routes maps settings activities offline community mapScreen recording account notifications
    imports messages`,
  components: `ui navigation hills media people weather maps notifications session tools guides messages activities
    imports recording routes account mapScreen updates community settings forum shell`,
  service: `core files country updates feedback guides hills pictures accounts notifications activities community imports
    messages recording routes weather demonstration forum maps legal pages bundler app server main`,
};

/** Imports of types don't count, because they are gone at runtime. */
const IMPORTS = /^(?:import|export) (?!type )(?:[^;]*?from )?'([^']+)'/gm;

it.each(Object.entries(AREAS))('an area of %s imports only those below it', (folder, names) => {
  const areas = names.split(/\s+/);
  const files = readdirSync(join(ROOT, folder), { recursive: true, encoding: 'utf8' }).filter(
    (file) => /\.tsx?$/.test(file) && !/\.test\.|testing\b/.test(file),
  );
  const areaOf = (path: string) => path.split('/')[1]!.replace(/\..*/, '');
  expect(new Set(files.map((file) => areaOf(join(folder, file))))).toEqual(new Set(areas));
  const upward = files.flatMap((file) => {
    const path = join(folder, file);
    const imported = [...readFileSync(join(ROOT, path), 'utf8').matchAll(IMPORTS)].map(([, from]) =>
      from!.startsWith('@/') ? from!.slice(2) : from!.startsWith('.') ? join(dirname(path), from!) : '',
    );
    return imported
      .filter((other) => other.startsWith(`${folder}/`) && areas.includes(areaOf(other)))
      .filter((other) => areas.indexOf(areaOf(other)) > areas.indexOf(areaOf(path)))
      .map((other) => `${path} imports ${other}`);
  });
  expect(upward).toEqual([]);
});
