import { writeFile } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import { expect, it } from 'vitest';
import { readXmlFile } from '@/lib/files/xmlFile';
import { readGpxRoute } from '@/lib/routes/gpxFiles';
import { readGpxRouteName } from '@/lib/routes/gpxText';
import { cpuTimeMs } from '@/lib/testing/cpuTime';
import { files } from '@/platform/files';
import { readActivityFile } from '@/service/files';
import { createTestService } from '@/service/testing';

const point = (at: number) =>
  `<trkpt lat="54.50${at * 2}" lon="-3.1"><ele>${100 + at * 10}</ele><time>2019-06-01T09:${at}0:00Z</time></trkpt>`;

const GPX = `<?xml version="1.0" encoding="UTF-8"?>
<gpx version="1.1"><trk><name>Fell &amp; Tarn</name><trkseg>${[0, 1, 2, 3, 4].map(point).join('\n')}</trkseg></trk></gpx>`;

const WALK = { name: 'Fell & Tarn', distance: 890, ascent: 40, duration: 2400 };

const NAME = 'Château à pied';
const french = (encoding: string) => GPX.replace('UTF-8', encoding).replace('Fell &amp; Tarn', NAME);
const utf16 = () => Buffer.from(`\ufeff${french('UTF-16')}`, 'utf16le');

const { app, send, signIn } = createTestService();
const owner = await signIn();

async function sendFile(path: string, field: string, file: string | Buffer) {
  const body = new FormData();
  body.append(field, new File([typeof file === 'string' ? file : new Uint8Array(file)], 'walk.gpx'));
  return (await send('POST', path, { ...owner, body })).body;
}

const heartOf = async ({ id }: { id: number }) =>
  (await send('GET', `/activity/${id}/gpx-stats`, owner)).body.heartRate;

it.each<[what: string, file: string | Buffer, walk: Partial<typeof WALK>, points?: number]>([
  ['no faults', GPX, {}],
  ['a gap', GPX.replace(point(2), `</trkseg><trkseg>${point(2)}`), { distance: 667, ascent: 30 }],
  ['no heights', GPX.replace(/<ele>.*?<.ele>/g, ''), { ascent: 0 }],
  ['a height that stands for none', GPX.replace('<ele>120', '<ele>-32768'), {}],
  ['a point without a time', GPX.replace(/<time>2019-06-01T09:20.*?<.time>/, ''), {}],
  ['a heart rate', GPX.replaceAll('</trkpt>', '<extensions><hr>120</hr></extensions></trkpt>'), {}],
  ['an empty latitude', GPX.replace('lat="54.504"', 'lat=""'), {}, 4],
  ['its name in CDATA', GPX.replace('Fell &amp; Tarn', '<![CDATA[Fell & Tarn]]>'), {}],
  ['Latin-1 letters', Buffer.from(french('ISO-8859-1'), 'latin1'), { name: NAME }],
  ['UTF-16 letters', utf16(), { name: NAME }],
  ['UTF-16 letters the other way around', utf16().swap16(), { name: NAME }],
])('a file with %s is the same walk wherever it is read', async (_, file, change, points = 5) => {
  const { name, ...figures } = { ...WALK, ...change };
  const { route } = await sendFile('/gpx/upload?force=true', 'file', file);
  expect(route).toMatchObject({ name, ...figures });
  const download = await app.request(`/api/mobile/activity/${route.id}/gpx-download`, {
    headers: { Authorization: `Bearer ${owner.token}` },
  });
  const again = await sendFile('/gpx/upload?force=true', 'file', await download.text());
  expect(again.route).toMatchObject({ name, ...figures });
  expect(await heartOf(again.route)).toEqual(await heartOf(route));
  await sendFile('/activity/1/attach-gpx', 'gpxFile', file);
  expect((await send('GET', '/activity/1', owner)).body).toMatchObject(figures);

  const uri = `${files.cache}walk.gpx`;
  await writeFile(fileURLToPath(uri), file);
  expect(readGpxRoute(await readXmlFile(uri))).toMatchObject({ name, waypoints: { length: points } });
});

it.each<[what: string, start: string, again: string, end?: string]>([
  ['brackets', '', '<'],
  ['comments that stay open', '', '<!--'],
  ['values that stay open', '', '<a b="'],
  ['names without values', '<a ', '&', '>'],
  ['heights that stay open', '<trkpt lat="1" lon="2">', '<ele '],
  ['points that stay open', '<trkseg>', '<trkpt lat="1" lon="2">'],
  ['blanks in its name', '<trk><name>a', ' '],
])('no reader is held up by a file full of %s', (_, start, again, end = '') => {
  // Small files first: if the time grows with the square of a file's length, the test fails early.
  for (const length of [4_000, 60_000, 500_000]) {
    const text = start + again.repeat(length / again.length) + end;
    const work = cpuTimeMs(() => {
      readGpxRoute(text);
      readGpxRouteName(text);
      for (const name of ['a.gpx', 'a.tcx']) readActivityFile(name, Buffer.from(text));
    });
    expect(work).toBeLessThan(3000);
  }
});
