import { gzipSync, strToU8, zipSync } from 'fflate';
import { expect, it } from 'vitest';
import { readActivityFile } from '.';

const START = Date.parse('2026-05-02T09:30:00Z');

const GPX = `<?xml version="1.0"?>
<gpx xmlns:x="a"><metadata><name>Not this</name></metadata>
<trk><name><![CDATA[Up & down]]></name><type>hiking</type>
<trkseg><!-- <trkpt lat="1" lon="1"/> --><trkpt lat="54.5" lon='-3.1'><ele>120.5</ele><time>2026-05-02T09:30:00Z</time>
<extensions><x:hr>120</x:hr></extensions></trkpt><trkpt lat="54.501" lon="-3.1"/></trkseg>
<trkseg><trkpt lon="-3.2" lat="54.51"><time>2026-05-02T10:30:00Z</time></trkpt></trkseg></trk></gpx>`;

const TCX = `<TrainingCenterDatabase><Activities><Activity Sport="Running"><Lap><Track>
<Trackpoint><Time>2026-05-02T09:30:00Z</Time><Position><LatitudeDegrees>54.5</LatitudeDegrees><LongitudeDegrees>-3.1</LongitudeDegrees></Position><AltitudeMeters>80</AltitudeMeters></Trackpoint>
<Trackpoint><Time>2026-05-02T09:30:05Z</Time><HeartRateBpm><Value>99</Value></HeartRateBpm></Trackpoint>
<Trackpoint><Time>2026-05-02T09:30:09Z</Time><Position><LatitudeDegrees>0.0</LatitudeDegrees><LongitudeDegrees>0.0</LongitudeDegrees></Position></Trackpoint>
<Trackpoint><Time>2026-05-02T09:31:00Z</Time><Position><LatitudeDegrees>54.51</LatitudeDegrees><LongitudeDegrees>-3.11</LongitudeDegrees></Position><HeartRateBpm><Value>101</Value></HeartRateBpm></Trackpoint>
</Track></Lap></Activity></Activities></TrainingCenterDatabase>`;

/** A FIT file like one from a watch, with full and with compressed timestamps. */
function fit(): Buffer {
  const seconds = (START - Date.UTC(1989, 11, 31)) / 1000;
  const u16 = (value: number) => [value & 0xff, value >> 8];
  const u32 = (value: number) => [...u16(value & 0xffff), ...u16((value >>> 16) & 0xffff)];
  const degrees = (value: number) => u32(Math.round((value / 180) * 2 ** 31));
  const place = (lat: number, lng: number, metres: number) => [
    ...degrees(lat),
    ...degrees(lng),
    ...u16((metres + 500) * 5),
  ];
  const data = [
    [0x40, 0, 0, ...u16(12), 2, 0, 1, 0, 1, 1, 0],
    [0x00, 1, 3],
    [0x41, 0, 0, ...u16(20), 5, 253, 4, 0x86, 0, 4, 0x85, 1, 4, 0x85, 2, 2, 0x84, 3, 1, 2],
    [0x01, ...u32(seconds), ...place(54.5, -3.1, 120), 98],
    // The same without a timestamp, and with a developer field.
    [0x62, 0, 0, ...u16(20), 3, 0, 4, 0x85, 1, 4, 0x85, 2, 2, 0x84, 1, 0, 2, 0],
    [0x80 | (2 << 5) | ((seconds + 7) & 0x1f), ...place(54.501, -3.1, 130), 9, 9],
    [0x80 | (2 << 5) | ((seconds + 9) & 0x1f), ...place(54.502, -3.1, 140), 9, 9],
  ].flat();
  return Buffer.from([12, 0x10, 0, 0, ...u32(data.length), ...Buffer.from('.FIT'), ...data, 0, 0]);
}

it('reads the tracks of a GPX file with their gaps, and not its comments', () => {
  const [walk] = readActivityFile('Walk.GPX', Buffer.from(GPX));
  expect(walk).toMatchObject({ name: 'Up & down', sport: 'hiking', fileName: 'Walk' });
  expect(walk!.points).toEqual([
    { lat: 54.5, lng: -3.1, ele: 120.5, time: START, hr: 120 },
    { lat: 54.501, lng: -3.1, ele: null, time: null },
    { lat: 54.51, lng: -3.2, ele: null, time: START + 3_600_000, segmentBreak: true },
  ]);
});

it('reads what watches write', () => {
  const [run] = readActivityFile('run.tcx', Buffer.from(TCX));
  expect(run!.sport).toBe('Running');
  expect(run!.points).toEqual([
    { lat: 54.5, lng: -3.1, ele: 80, time: START },
    { lat: 54.51, lng: -3.11, ele: null, time: START + 60_000, hr: 101 },
  ]);

  const [trail] = readActivityFile('run.fit', fit());
  expect(trail!.sport).toBe('trail running');
  expect(
    trail!.points.map(({ lat, lng, ele, time, hr }) => [lat.toFixed(4), lng.toFixed(4), ele, time, hr]),
  ).toEqual([
    ['54.5000', '-3.1000', 120, START, 98],
    ['54.5010', '-3.1000', 130, START + 7000, undefined],
    ['54.5020', '-3.1000', 140, START + 9000, undefined],
  ]);
});

it('keeps what a watch wrote before its battery died, and refuses other damage', () => {
  const whole = fit();
  const [walk] = readActivityFile('run.fit', whole.subarray(0, -8));
  expect(walk!.points.map(({ ele }) => ele)).toEqual([120, 130]);
  const withoutLength = Buffer.from(whole.subarray(0, -2)).fill(0, 4, 8);
  expect(readActivityFile('run.fit', withoutLength)[0]!.points).toHaveLength(3);
  // The header's length fits the file, but the last message is cut off.
  const short = Buffer.concat([whole.subarray(0, -8), whole.subarray(-2)]);
  short.writeUInt32LE(short.length - 14, 4);
  expect(readActivityFile('run.fit', short)[0]!.points).toHaveLength(2);
  const damaged = Buffer.from(whole);
  // A message without a definition.
  damaged[whole.length - 15] = 5;
  expect(() => readActivityFile('run.fit', damaged)).toThrow('damaged');
});

it('makes an activity of each outing in a logger’s file', () => {
  const day = (date: string, name: string) =>
    `<trk><name>${name}</name><trkseg>${[9, 10].map((hour) => `<trkpt lat="54.${hour}" lon="-3.1"><time>${date}T${hour + 1}:00:00Z</time></trkpt>`).join('')}</trkseg></trk>`;
  const log = `<gpx>${day('2026-05-02', 'Morning')}${day('2026-05-02', 'Again')}${day('2026-05-04', 'Monday')}</gpx>`;
  const outings = readActivityFile('log.gpx', Buffer.from(log));
  expect(outings.map(({ name, points }) => [name, points.map(({ segmentBreak }) => segmentBreak)])).toEqual([
    ['Morning', [undefined, undefined, true, undefined]],
    ['Monday', [undefined, undefined]],
  ]);
});

it('unpacks archives without their damaged files, and refuses what it can’t read with a sentence', () => {
  const files = { 'a/one.gpx': strToU8(GPX), 'cut.fit': fit().subarray(0, 40), 'two.tcx': strToU8(TCX) };
  const zip = zipSync({ ...files, 'three.gpx.gz': gzipSync(strToU8(GPX)), 'notes.txt': strToU8('x') });
  const read = (content: Uint8Array) => readActivityFile('all.zip', Buffer.from(content));
  expect(read(zip).map(({ fileName }) => fileName)).toEqual(['one', 'two', 'three']);
  expect(() => read(zipSync({ 'cut.fit': files['cut.fit'] }))).toThrow('damaged');
  expect(() => read(zip.slice(0, 200))).toThrow('damaged');
  const huge = gzipSync(new Uint8Array(101 * 1024 * 1024));
  expect(() => read(zipSync({ 'one.gpx': strToU8(GPX), 'huge.gpx.gz': huge }))).toThrow('100 MB');
  expect(() => readActivityFile('run.fit', fit().subarray(0, 60))).toThrow('damaged');
  expect(() => readActivityFile('walk.kml', Buffer.from(GPX))).toThrow('Choose a GPX');
});
