import { expect, it } from 'vitest';
import { elapsedSeconds } from '@/lib/recording/figures';
import { record, startedRecording } from '@/lib/recording/testing/recorder';
import { createWalk } from '@/lib/recording/testing/walk';
import { createTestService } from '@/service/testing';

const START = Date.UTC(2026, 5, 6, 8);
const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);

/** Converts a time such as "1:02:45" to seconds. */
const secondsOf = (clock: string) => clock.split(':').reduce((total, part) => total * 60 + Number(part), 0);

const { send, signUp } = createTestService();
const owner = await signUp('Isla');

interface Day {
  /** The error of each height in metres, alternately up and down. */
  jumpM?: number;
  silentSecs?: number;
  pausedSecs?: number;
}

it.each<[string, Day]>([
  ['on a calm day', {}],
  ['with heights that jump', { jumpM: 3 }],
  ['with half an hour without signal', { silentSecs: 1800 }],
  ['with a pause in a hut', { pausedSecs: 1800 }],
])('a walk %s is as long and as high on its page as on the recorder', async (_, day) => {
  const { jumpM = 0, silentSecs = 0, pausedSecs = 0 } = day;
  const walk = createWalk()
    .go({ seconds: 3000, climbM: 400 })
    .go({ seconds: silentSecs, isSilent: true })
    .go({ seconds: pausedSecs, speedMps: 0, isSilent: true })
    .go({ seconds: 600, climbM: 200 })
    .go({ seconds: 3000, climbM: -600, bearingDeg: 180 });
  for (const [at, { coords }] of walk.fixes.entries()) coords.altitude! += at % 2 ? jumpM : -jumpM;
  const state = startedRecording(START);
  record(state, walk.fixes.splice(0, 3000));
  Object.assign(state, { pausedMs: pausedSecs * 1000, segmentBreakPending: pausedSecs > 0 });
  record(state, walk.fixes);

  const durationSecs = elapsedSeconds(state, walk.fixes.at(-1)!.timestamp);
  const body = {
    name: 'Round',
    activityType: 'hiking',
    matchedFells: [],
    isPrivate: true,
    durationSecs,
    distanceMetres: state.distanceM,
    ascentMetres: state.elevGainM,
    descentMetres: state.elevLossM,
    mapPoints: state.points,
  };
  const { id } = (await send('POST', '/activity/save', { ...owner, body })).body;
  const { splits, elevation } = (await send('GET', `/activity/${id}/gpx-stats`, owner)).body;
  const inAll = (part: string) => sum(splits.map((split: Record<string, number>) => split[part]));
  for (const [told, recorded] of [
    [inAll('elevGain'), state.elevGainM],
    [inAll('elevLoss'), state.elevLossM],
    [elevation.totalAscent, state.elevGainM],
    [elevation.totalDistKm, state.distanceM / 1000],
    [secondsOf(splits.at(-1).elapsed), durationSecs],
  ]) {
    expect(Math.abs(told / recorded! - 1)).toBeLessThan(0.03);
  }
});

/** Uploads a file with these points and returns what the service measures. */
async function measured(points: [lat: number, lng: number, ele: number, timeMs: number][]) {
  const track = points.map(
    ([lat, lng, ele, timeMs]) =>
      `<trkpt lat="${lat}" lon="${lng}"><ele>${ele}</ele><time>${new Date(timeMs).toISOString()}</time></trkpt>`,
  );
  const body = new FormData();
  body.append('file', new File([`<gpx><trk><trkseg>${track.join('')}</trkseg></trk></gpx>`], 'watch.gpx'));
  return (await send('POST', '/gpx/upload?force=true', { ...owner, body })).body.route;
}

it('a file whose positions wander is as long and as high as the way', async () => {
  const { fixes } = createWalk()
    .go({ seconds: 3000, climbM: 400 })
    .go({ seconds: 600, speedMps: 0 })
    .go({ seconds: 3000, climbM: -400, bearingDeg: 120 });
  const { distance, ascent } = await measured(
    fixes.map(({ timestamp, coords: { latitude, longitude, altitude } }) => [
      latitude,
      longitude,
      altitude!,
      timestamp,
    ]),
  );
  for (const share of [distance / 7800, ascent / 400]) expect(Math.abs(share - 1)).toBeLessThan(0.03);
});

it('a watch that writes few points of a path with many bends tells its whole length', async () => {
  const LEGS = 100;
  const { distance } = await measured(
    // A zigzag path up a slope, with one point at each bend, ten metres from the last.
    Array.from({ length: LEGS + 1 }, (_, at) => [
      54.45 + (at * 6) / 111_195,
      -3.2 + ((at % 2) * 8) / (111_195 * Math.cos((54.45 * Math.PI) / 180)),
      300 + at,
      START + at * 8000,
    ]),
  );
  expect(Math.abs(distance / (LEGS * 10) - 1)).toBeLessThan(0.01);
});
