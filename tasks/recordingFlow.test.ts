import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { uploadPendingPhotos } from '@/lib/activities/pendingPhotos';
import { apiRequest } from '@/lib/api/client';
import { wait } from '@/lib/async';
import { createWalk } from '@/lib/recording/testing/walk';
import type { LiveFell } from '@/lib/recording/types';
import type { PlannedRoute } from '@/lib/routes/plannedRoute';
import { connectAccountServices } from '@/lib/session/accountServices';
import { clearAuthSession } from '@/lib/session/session';
import { answerRequests, noConnection } from '@/lib/testing/requests';
import { setAppState } from '@/platform/appState.node';
import { openDatabase } from '@/platform/database';
import { dialog } from '@/platform/dialog';
import { dialogAnswers, shownDialogs } from '@/platform/dialog.node';
import { files } from '@/platform/files';
import { fakeDisplay } from '@/platform/keepAwake.node';
import { deliverFixes, fakeLocation, location } from '@/platform/location.node';
import { visitedRoutes } from '@/platform/navigation.node';
import { setOnline } from '@/platform/network.node';
import { otherTab } from '@/platform/recorderLock.node';
import { secureStore } from '@/platform/secureStore';
import { accountRecording } from './accountRecording';
import { locationStore, resetAccountScopedStore } from './locationStore';
import { recorderMap } from './recorderMap';
import { recordingFlow } from './recordingFlow';
import { createRecordingLedger, recordingLedger } from './recordingLedger';
import {
  createRecordingPersistence,
  flushRecordingCheckpoint,
  hydrateRecordingCheckpoint,
  waitForRecordingSaves,
} from './recordingPersistence';
import { hasMoved } from './stopRecording';

const START = Date.UTC(2026, 5, 6, 8);
const GABLE: LiveFell = { id: 'great-gable', name: 'Great Gable', lat: 54.482, lng: -3.219 };
const FORM = { name: 'Round the tarn', isPrivate: true, journal: ' ', photos: [], nameEdited: true };

interface Request {
  path: string;
  body: { mapPoints: unknown[]; [field: string]: unknown };
  key: string | null;
}

let users = 0;
let owner: string;
let requests: Request[];
/** The service's replies, by path. Other requests get no reply. */
let service: Record<string, () => Response | Promise<Response>>;

const { state, onScreenFocus, startRecording, stopRecording, saveActivity } = recordingFlow;
const phase = () => state.getState().phase;
const sent = (path: string) => requests.filter((request) => request.path === path);
const titles = () => shownDialogs.map((text) => text.split(':')[0]);

/** Walks on from the current time, with one fix a second. */
function onward(seconds: number, from = { lat: 54.45, lng: -3.2 }, speedMps?: number) {
  const { lat, lng } = from;
  const { fixes } = createWalk({ startMs: Date.now(), lat, lng }).go({ seconds, speedMps, noiseM: 0 });
  for (const fix of fixes) {
    vi.setSystemTime(fix.timestamp);
    deliverFixes(fix);
  }
}

async function recordWalk() {
  await startRecording();
  expect(phase()).toBe('recording');
  onward(40);
}

async function signIn(id = `walker-${++users}`) {
  owner = id;
  await secureStore.set('user_id', id);
  await secureStore.set('api_token', `token of ${id}`);
  await secureStore.set(`scarrowden.account.${id}.recording-battery-guidance-seen`, '1');
}

connectAccountServices({
  recording: async () => accountRecording,
  offlineDownloads: async () => ({
    pauseOfflineHills: async () => {},
    resetForAccountChange: async () => {},
    hasAreas: () => false,
  }),
});

/** The app is killed and started again. */
async function restart() {
  resetAccountScopedStore();
  return hydrateRecordingCheckpoint(owner);
}

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: START });
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  requests = [];
  service = { '/activity/save': () => Response.json({ id: '42' }) };
  answerRequests(({ path, body, headers }) => {
    requests.push({ path, body: body as Request['body'], key: headers.get('Idempotency-Key') });
    return service[path]?.() ?? noConnection();
  });
  for (const list of [shownDialogs, dialogAnswers, visitedRoutes]) list.length = 0;
  Object.assign(fakeLocation, { mayBeLate: false, stuck: false, refuses: false });
  recorderMap.setState({ fells: [] });
  await signIn();
  await onScreenFocus({ autoStart: false });
});

afterEach(async () => {
  fakeLocation.stuck = false;
  vi.restoreAllMocks();
  resetAccountScopedStore();
  vi.useRealTimers();
});

it('says that a walk is being recorded once a kill can no longer lose it, however slow the disk', async () => {
  const { persistRecordingLedgerSnapshot: write } = recordingLedger;
  vi.spyOn(recordingLedger, 'persistRecordingLedgerSnapshot').mockImplementationOnce(async (copy) => {
    await wait(50);
    await write(copy);
  });
  await startRecording();
  expect(phase()).toBe('recording');
  resetAccountScopedStore();
  const nextProcess = createRecordingPersistence(createRecordingLedger(openDatabase));
  expect(await nextProcess.hydrateRecordingCheckpoint(owner)).toBe('live');
});

it('saves a walk, opens it for whoever has waited, and is then ready for the next', async () => {
  for (const name of ['First', 'Second']) {
    await recordWalk();
    await stopRecording();
    expect(phase()).toBe('summary');
    await saveActivity({ ...FORM, name, journal: ' Windy. ' }, () => name === 'First');
    expect(phase()).toBe('pick');
    expect(sent('/activity/save').at(-1)!.body).toMatchObject({
      ...{ name, generateName: false, isPrivate: true, description: 'Windy.' },
      ...{ activityType: 'hiking', durationSecs: 40, matchedFells: [] },
    });
    expect(sent('/activity/save').at(-1)!.body.mapPoints.length).toBeGreaterThan(30);
  }
  expect(visitedRoutes).toEqual(['push /(tabs)/mytrails']);
  await saveActivity(FORM);
  expect(sent('/activity/save')).toHaveLength(2);
  expect(await restart()).toBe('none');
});

it('adds photos one by one, one again whose answer got lost, and tells of the one that did not arrive', async () => {
  await recordWalk();
  await stopRecording();
  const photos = ['top.PNG', 'huge.jpg', 'tarn'].map((name) => files.cache + name);
  await files.makeFolder(files.cache);
  for (const uri of photos) await files.write(uri, 'a picture');
  const { info } = files;
  vi.spyOn(files, 'info').mockImplementation(async (uri) => ({
    ...(await info(uri)),
    ...(uri.endsWith('huge.jpg') && { size: 20_971_521 }),
  }));
  let answers = 0;
  service['/activity/42/photos'] = () => (answers++ === 0 ? noConnection() : Response.json({ id: 1 }));
  await saveActivity({ ...FORM, photos });
  const uploads = sent('/activity/42/photos').map(({ body, key }) => {
    const { name, type } = (body as unknown as FormData).get('file') as File;
    return { name: name.replace(/\d{5,}/, 'now'), type, key };
  });
  const [first, again, next] = uploads;
  expect(uploads).toMatchObject([
    { name: 'photo_now_0.png', type: 'image/png' },
    { name: 'photo_now_0.png', type: 'image/png' },
    { name: 'photo_now_2.jpg', type: 'image/jpeg' },
  ]);
  expect(again!.key).toBe(first!.key);
  expect(next!.key).not.toBe(first!.key);
  expect(shownDialogs).toEqual([
    'Activity saved with a warning: 1 photo could not be uploaded. This photo is larger than 20 MB.',
  ]);
});

it('keeps the photos of a saved walk that did not get through, and adds each once at the next start', async () => {
  await recordWalk();
  await stopRecording();
  const photos = ['top.png', 'tarn.jpg', 'gate.jpg'].map((name) => files.cache + name);
  for (const uri of photos) await files.write(uri, uri);
  const added = new Map<string | null, string>();
  const add = async () => {
    const { body, key } = requests.at(-1)!;
    added.set(key, await ((body as unknown as FormData).get('file') as File).text());
  };
  // The first photo arrives. The second arrives, too, but its reply is lost. The third has no signal.
  service['/activity/42/photos'] = async () => {
    if (added.size < 2) await add();
    return sent('/activity/42/photos').length === 1 ? Response.json({ id: 1 }) : noConnection();
  };
  await saveActivity({ ...FORM, photos });
  expect(shownDialogs).toEqual([
    'Activity saved with a warning: 2 photos could not be uploaded yet. Scarrowden will try again when you next open it with signal.',
  ]);
  service['/activity/42/photos'] = async () => {
    await add();
    return Response.json({ id: 1 });
  };
  const before = requests.length;
  await uploadPendingPhotos();
  expect(requests.slice(before)).toHaveLength(2);
  expect([...added.values()]).toEqual(photos);
  await uploadPendingPhotos();
  expect(requests.slice(before)).toHaveLength(2);
});

it('sends each photo once on a full disk, though the app comes to the front meanwhile', async () => {
  await recordWalk();
  await stopRecording();
  const photos = ['top.png', 'tarn.jpg'].map((name) => files.cache + name);
  for (const uri of photos) await files.write(uri, uri);
  vi.spyOn(files, 'copy').mockRejectedValue(new Error('No space left on device'));
  const later: Promise<unknown>[] = [];
  service['/activity/42/photos'] = async () => {
    later.push(uploadPendingPhotos());
    await wait(20);
    return Response.json({ id: 1 });
  };
  await saveActivity({ ...FORM, photos });
  await Promise.all(later);
  expect(sent('/activity/42/photos')).toHaveLength(2);
  expect(shownDialogs).toEqual([]);
});

it('stops sending a photo that the service fails to take again and again', async () => {
  await recordWalk();
  await stopRecording();
  const photo = `${files.cache}top.png`;
  await files.write(photo, 'a picture');
  service['/activity/42/photos'] = () => new Response(null, { status: 500 });
  await saveActivity({ ...FORM, photos: [photo] });
  for (let opening = 0; opening < 20; opening++) await uploadPendingPhotos();
  const uploads = sent('/activity/42/photos').length;
  await uploadPendingPhotos();
  expect(sent('/activity/42/photos')).toHaveLength(uploads);
});

it('keeps a walk that could not be saved, and tries again under the same key', async () => {
  await recordWalk();
  await stopRecording();
  service['/activity/save'] = () => Response.json({ saved: true });
  await saveActivity(FORM);
  expect(shownDialogs).toEqual([
    'Save Failed: Scarrowden did not confirm that your activity was saved. Please try again.',
  ]);
  expect(await restart()).toBe('stopped');
  expect(phase()).toBe('summary');
  service['/activity/save'] = () => Response.json({ id: 42 });
  await saveActivity(FORM);
  const [first, second] = sent('/activity/save');
  expect(first!.key).toMatch(/^rec-/);
  expect(second).toEqual(first);
});

it('lets walks wait for signal while others are recorded, each with all that was written about it', async () => {
  const days = ['Friday', 'Saturday', 'Sunday'];
  service = {};
  for (const journal of days) {
    // From the second day on there is signal, but the service is down.
    if (journal === 'Saturday') service['/activity/save'] = () => new Response(null, { status: 503 });
    await recordWalk();
    await stopRecording();
    dialogAnswers.push('yes');
    recordingFlow.setActivityTypeKey('dog_walk');
    await saveActivity({ ...FORM, journal });
    expect(titles().slice(-2)).toEqual(['Save Failed', 'Kept on this phone']);
    expect(phase()).toBe('pick');
  }
  const tried = sent('/activity/save').map(({ key }) => key);
  expect(new Set(tried).size).toBe(days.length);

  recordingFlow.setActivityTypeKey('hiking');
  await recordWalk();
  await stopRecording();
  expect(await restart()).toBe('stopped');
  expect(locationStore.unsentForm).toBeNull();
  service['/activity/save'] = () => Response.json({ id: 42 });
  await saveActivity(FORM);
  for (const [day, journal] of days.entries()) {
    await vi.waitFor(() => expect(phase()).toBe('summary'));
    expect(locationStore.unsentForm?.journal).toBe(journal);
    expect(state.getState().activityTypeKey).toBe('dog_walk');
    await saveActivity(FORM);
    expect(sent('/activity/save').at(-1)!.key).toBe(tried[day]);
  }
  expect(await restart()).toBe('none');
});

it('still has what was written about a walk when the app is killed while it sends it', async () => {
  await recordWalk();
  await stopRecording();
  let found: unknown;
  service['/activity/save'] = async () => {
    await waitForRecordingSaves();
    await restart();
    found = locationStore.unsentForm;
    return Response.json({ id: 42 });
  };
  await saveActivity(FORM);
  expect(found).toEqual(FORM);
});

it('gives the track of a long day more time to arrive', async () => {
  await recordWalk();
  await stopRecording();
  const day = Array.from({ length: 20_000 }, (_, at) => ({ ...locationStore.points[0]!, time: START + at }));
  locationStore.points = day;
  const limits = vi.spyOn(globalThis, 'setTimeout');
  await saveActivity(FORM);
  expect(Math.max(...limits.mock.calls.map(([, ms]) => ms ?? 0))).toBeGreaterThan(60_000);
});

it('brings a waiting walk back once something comes through, not in the place of a discarded one', async () => {
  await recordWalk();
  await stopRecording();
  service = {};
  dialogAnswers.push('yes', 'yes');
  // The disk is full for a moment.
  vi.spyOn(recordingLedger, 'clearRecordingLedger').mockRejectedValueOnce(new Error('Full'));
  for (const title of ['Could not keep this activity for later', 'Kept on this phone']) {
    await saveActivity(FORM);
    expect(titles().at(-1)).toBe(title);
  }
  await recordWalk();
  await stopRecording();
  dialogAnswers.push('yes');
  await recordingFlow.confirmDiscard();
  setOnline(false);
  recordingFlow.restorePostponed();
  expect(await restart()).toBe('none');
  expect(phase()).toBe('pick');
  setOnline(true);
  recordingFlow.restorePostponed();
  await wait(50);
  expect(phase()).toBe('pick');
  service['/version'] = () => Response.json({});
  await apiRequest('/version');
  setAppState('active');
  recordingFlow.restorePostponed();
  await vi.waitFor(() => expect(phase()).toBe('summary'));
});

it('does not lose a waiting walk that is coming back from a slow disk when another one is started', async () => {
  await recordWalk();
  await stopRecording();
  const { recoverySessionId } = locationStore;
  service = {};
  dialogAnswers.push('yes');
  await saveActivity(FORM);
  const shelf = `${files.documents}waiting-recordings-${owner}/`;
  expect(await files.list(shelf)).toHaveLength(1);
  const { list, read } = files;
  const { permission } = location;
  const slowly = async <Result>(work: () => Promise<Result>) => wait(20).then(work);
  vi.spyOn(files, 'list').mockImplementation((uri) => slowly(() => list(uri)));
  vi.spyOn(files, 'read').mockImplementation((uri) => slowly(() => read(uri)));
  vi.spyOn(location, 'permission').mockImplementation(() => slowly(() => slowly(permission)));
  service['/version'] = () => Response.json({});
  await apiRequest('/version');
  setAppState('active');
  recordingFlow.restorePostponed();
  await startRecording();
  const isBack = locationStore.recoverySessionId === recoverySessionId;
  expect(await list(shelf)).toHaveLength(isBack ? 0 : 1);
});

it('puts a walk aside for its account only, though another has come meanwhile', async () => {
  await recordWalk();
  await stopRecording();
  service = {};
  dialogAnswers.push('yes');
  const { move } = files;
  vi.spyOn(files, 'move').mockImplementation(async (from, to) => {
    await move(from, to);
    if (!to.includes('waiting-recordings')) return;
    resetAccountScopedStore();
    Object.assign(locationStore, { recoverySessionId: 'rec-next', ownerUserId: 'next' });
  });
  await saveActivity(FORM);
  expect(locationStore.recoverySessionId).toBe('rec-next');
});

it('holds a walk private until the account says otherwise', async () => {
  await recordWalk();
  await stopRecording();
  expect(state.getState().defaultPrivate).toBe(true);
  service['/account/settings'] = () => Response.json({ visibility: { activitiesPrivateByDefault: false } });
  service['/activity/name'] = () => Response.json({ name: ' Morning hike ' });
  await onScreenFocus({ autoStart: false });
  expect(state.getState()).toMatchObject({ defaultPrivate: false, suggestedName: 'Morning hike' });
  // If the service doesn't reply, the last known setting stays.
  service = {};
  await onScreenFocus({ autoStart: false });
  expect(state.getState().defaultPrivate).toBe(false);
});

it('asks before a walk whether it is private, because it may end without signal', async () => {
  service['/account/settings'] = () => Response.json({ visibility: { activitiesPrivateByDefault: false } });
  await onScreenFocus({ autoStart: false });
  await recordWalk();
  service = {};
  await stopRecording();
  await onScreenFocus({ autoStart: false });
  expect(state.getState().defaultPrivate).toBe(false);
});

it('counts a summit that was crossed between two batches of positions', async () => {
  recorderMap.setState({ fells: [GABLE] });
  await startRecording();
  deliverFixes(...createWalk({ startMs: START, ...GABLE }).go({ seconds: 60 }).fixes);
  expect(state.getState().summitedFells).toEqual([GABLE]);
});

it('counts a summit once, also over a restart, and saves it with the walk', async () => {
  recorderMap.setState({ fells: [GABLE] });
  await startRecording();
  onward(10, GABLE);
  expect(state.getState().summitedFells).toEqual([GABLE]);
  await flushRecordingCheckpoint();
  expect(await restart()).toBe('live');
  expect(state.getState().summitedFells).toEqual([GABLE]);
  onward(10, GABLE);
  await stopRecording();
  await saveActivity(FORM);
  expect(sent('/activity/save')[0]!.body.matchedFells).toEqual(['Great Gable']);
});

it('counts the summits of a walk that began before the hills were known', async () => {
  await startRecording();
  onward(10, GABLE);
  onward(20);
  expect(state.getState().summitedFells).toEqual([]);
  recorderMap.setState({ fells: [GABLE] });
  onward(2);
  expect(state.getState().summitedFells).toEqual([GABLE]);
});

it('counts the summits of a walk that was stopped before the hills were known', async () => {
  await startRecording();
  onward(10, GABLE);
  await stopRecording();
  expect(state.getState().summitedFells).toEqual([]);
  recorderMap.setState({ fells: [GABLE] });
  expect(state.getState().summitedFells).toEqual([GABLE]);
});

it('counts a summit that only the last two points of a walk reach, also when the hills come after them', async () => {
  await recordWalk();
  const { lat, lng } = GABLE;
  const onTop = locationStore.points.slice(-2).map((point) => ({ ...point, lat, lng }));
  locationStore.points = [...locationStore.points.slice(0, -2), ...onTop];
  locationStore.onUpdate?.();
  recorderMap.setState({ fells: [GABLE] });
  expect(state.getState().summitedFells).toEqual([GABLE]);
});

it('counts the summits among earlier points that come back from disk later', async () => {
  recorderMap.setState({ fells: [GABLE] });
  await recordWalk();
  const { lat, lng } = GABLE;
  const onTop = locationStore.points.slice(0, 2).map((point) => ({ ...point, lat, lng }));
  locationStore.points = [...onTop, ...locationStore.points];
  onward(1);
  expect(state.getState().summitedFells).toEqual([GABLE]);
});

it('saves a walk with its summits when the hills come only then', async () => {
  await startRecording();
  onward(10, GABLE);
  await stopRecording();
  const { lng, lat, ...properties } = GABLE;
  const hill = { type: 'Feature', geometry: { type: 'Point', coordinates: [lng, lat] }, properties };
  service['/map-fells'] = () => Response.json({ type: 'FeatureCollection', features: [hill] });
  await saveActivity(FORM);
  expect(sent('/activity/save')[0]!.body.matchedFells).toEqual(['Great Gable']);
});

it('goes on counting summits after a position with a stamp an hour ahead', async () => {
  recorderMap.setState({ fells: [GABLE] });
  await recordWalk();
  const { lat, lng } = locationStore.points.at(-1)!;
  deliverFixes({
    timestamp: Date.now() + 3_600_000,
    coords: { latitude: lat + 2e-4, longitude: lng, accuracy: 5 },
  });
  onward(15, { lat: lat + 2e-4, lng });
  onward(10, GABLE);
  expect(state.getState().summitedFells).toEqual([GABLE]);
});

it('leaves the recording to the tab that has it, and takes over when that one is gone', async () => {
  await recordWalk();
  await flushRecordingCheckpoint();
  otherTab.isOpen = true;
  expect(await restart()).toBe('none');
  await startRecording();
  expect(shownDialogs).toEqual([
    'Scarrowden is open in another tab: Only one tab can record. Carry on in the other tab, or close it and try again here.',
  ]);
  expect(phase()).toBe('pick');
  otherTab.close();
  await vi.waitFor(() => expect(phase()).toBe('recording'));
  expect(locationStore.points.length).toBeGreaterThan(0);
});

it('starts by itself for every route handed over, and never for an address alone', async () => {
  const plannedRoute: PlannedRoute = {
    ...{ name: 'Round the tarn', distanceM: 1800, waypoints: [], source: 'planned-route' },
    line: [
      [-3.2, 54.45],
      [-3.2, 54.46],
    ],
  };
  for (const _ of ['first', 'second']) {
    Object.assign(locationStore, { activeActivityTypeKey: 'trail_running', plannedRoute });
    await onScreenFocus({ autoStart: true });
    expect(phase()).toBe('recording');
    expect(locationStore).toMatchObject({
      plannedRoute,
      plannedRouteDistM: 1800,
      activityLabel: 'Trail Running',
    });
    dialogAnswers.push('yes');
    await recordingFlow.confirmDiscard();
    expect(phase()).toBe('pick');
    expect(locationStore.plannedRoute).toBeNull();
  }
  await onScreenFocus({ autoStart: true });
  expect(phase()).toBe('pick');
});

it('brings an unfinished walk back before it starts a new one', async () => {
  await recordWalk();
  const { recoverySessionId } = locationStore;
  await flushRecordingCheckpoint();
  resetAccountScopedStore();
  expect(phase()).toBe('pick');
  await startRecording();
  expect(phase()).toBe('recording');
  expect(locationStore.recoverySessionId).toBe(recoverySessionId);
});

it.each(['answered', 'refused'])(
  'leaves a walk alone that is back before a start has its questions %s',
  async (how) => {
    await recordWalk();
    const { recoverySessionId } = locationStore;
    await flushRecordingCheckpoint();
    resetAccountScopedStore();
    const fails = async () => {
      throw new Error('The disk gave no answer.');
    };
    const unreadable = [
      vi.spyOn(files, 'read').mockImplementation(fails),
      vi.spyOn(recordingLedger, 'loadLatestRecordingLedger').mockImplementation(fails),
    ];
    const { permission } = location;
    vi.spyOn(location, 'permission').mockImplementationOnce(async () => {
      for (const spy of unreadable) spy.mockRestore();
      setAppState('active');
      await vi.waitFor(() => expect(locationStore.isRecording).toBe(true));
      if (how === 'refused') throw new Error('No answer.');
      return permission();
    });
    await startRecording();
    expect(locationStore.recoverySessionId).toBe(recoverySessionId);
    expect(await restart()).toBe('live');
  },
);

it('runs one step at a time, whichever screen asks', async () => {
  await Promise.all([startRecording(), startRecording()]);
  onward(40);
  await Promise.all([stopRecording(), recordingFlow.confirmDiscard()]);
  expect(shownDialogs).toEqual([]);
  dialogAnswers.push('yes');
  await Promise.all([
    saveActivity(FORM),
    saveActivity(FORM),
    recordingFlow.confirmDiscard(),
    startRecording(),
  ]);
  expect(sent('/activity/save')).toHaveLength(1);
  expect(shownDialogs).toEqual([]);
  expect(phase()).toBe('pick');
});

it('ends with the session, and is there again for its owner', async () => {
  await recordWalk();
  const { length } = locationStore.points;
  await clearAuthSession();
  await vi.waitFor(() => expect(fakeDisplay.isKeptOn).toBe(false));
  expect({ phase: phase(), tasks: fakeLocation.started.size }).toEqual({ phase: 'pick', tasks: 0 });
  await signIn(owner);
  expect(await hydrateRecordingCheckpoint()).toBe('live');
  expect(phase()).toBe('recording');
  expect(state.getState().pointCount).toBe(length);
  await vi.waitFor(() => expect(fakeLocation.started.size).toBe(1), 3000);
  // Whoever signs in next needn't wait for positions of this walk.
  fakeLocation.mayBeLate = true;
  vi.setSystemTime(Date.now() + 5000);
  void stopRecording();
  await clearAuthSession();
  await vi.waitFor(() => expect(phase()).toBe('pick'));
});

it('lets a sign-out during the save take the walk along, and nothing else', async () => {
  await recordWalk();
  await stopRecording();
  const first = owner;
  let next: string | null = null;
  service['/activity/save'] = async () => {
    await clearAuthSession();
    await signIn();
    Object.assign(locationStore, { recoverySessionId: 'rec-next', ownerUserId: owner });
    next = locationStore.recoverySessionId;
    return Response.json({ id: 42 });
  };
  await saveActivity(FORM);
  expect(locationStore.recoverySessionId).toBe(next);
  expect(visitedRoutes).toEqual([]);
  // The walk's owner finds it again after signing in.
  await signIn(first);
  expect(await restart()).toBe('stopped');
});

it('refuses to save another account’s walk', async () => {
  await recordWalk();
  await stopRecording();
  await signIn();
  await saveActivity(FORM);
  expect(sent('/activity/save')).toEqual([]);
  expect(titles()).toEqual(['Save Failed']);
});

it('shows a stopped walk though the disk is full, and doesn’t call it kept', async () => {
  await recordWalk();
  vi.spyOn(files, 'write').mockRejectedValue(new Error('No space left on device'));
  await stopRecording();
  expect(phase()).toBe('summary');
  expect(titles()).toEqual(['Save this activity now']);
});

it.each(['stop', 'discard'])('finishes a %s though the phone keeps its service going', async (step) => {
  await recordWalk();
  fakeLocation.stuck = true;
  dialogAnswers.push('yes');
  await (step === 'stop' ? stopRecording() : recordingFlow.confirmDiscard());
  expect(phase()).toBe(step === 'stop' ? 'summary' : 'pick');
  expect(titles().at(-1)).toBe(step === 'stop' ? 'Recording stopped safely' : 'GPS service still running');
  expect(await restart()).toBe(step === 'stop' ? 'stopped' : 'none');
});

it('goes on recording when the service refuses its side requests', async () => {
  const refuse = () => Response.json({ message: 'Who are you?' }, { status: 401 });
  const paths = [
    '/account/settings',
    '/activity/name',
    '/recording-diagnostics',
    '/map-config',
    '/map-fells',
  ];
  service = Object.fromEntries(paths.map((path) => [path, refuse]));
  await recordWalk();
  await stopRecording();
  await onScreenFocus({ autoStart: false });
  expect(requests.map(({ path }) => path)).toEqual(expect.arrayContaining(paths.slice(0, 3)));
  expect(visitedRoutes).toEqual([]);
  expect(await secureStore.get('api_token')).not.toBeNull();
  expect(phase()).toBe('summary');
});

it('counts a pause from its first press', async () => {
  await startRecording();
  onward(60);
  recordingFlow.pauseRecording();
  vi.setSystemTime(Date.now() + 30_000);
  recordingFlow.pauseRecording();
  vi.setSystemTime(Date.now() + 30_000);
  recordingFlow.resumeRecording();
  expect(state.getState()).toMatchObject({ paused: false, elapsedSec: 60 });
});

it('asks before it stops a walk that went nowhere, or that lacks a part', async () => {
  await startRecording();
  vi.setSystemTime(Date.now() + 150_000);
  await stopRecording();
  expect(shownDialogs.at(-1)).toBe(
    'No GPS Data Recorded: No movement was recorded after 2 minutes.\n\nNo location fixes were accepted yet.\n\nWould you like to discard this activity?',
  );
  expect(phase()).toBe('recording');
  onward(60);
  vi.setSystemTime(Date.now() + 150_000);
  onward(90, GABLE);
  await stopRecording();
  expect(shownDialogs.at(-1)).toMatch(/^Check this GPS gap: There was a 3-minute gap.* were recorded\.$/);
  expect(phase()).toBe('recording');
  dialogAnswers.push('go on');
  await stopRecording();
  expect(phase()).toBe('summary');
});

it.each([119, 120])('asks about a pause of two minutes or more (%i s)', async (seconds) => {
  await startRecording();
  onward(60);
  recordingFlow.pauseRecording();
  vi.setSystemTime(Date.now() + (seconds - 1) * 1000);
  recordingFlow.resumeRecording();
  onward(60);
  await stopRecording();
  expect(titles()).toEqual(seconds < 120 ? [] : ['Check this GPS gap']);
  expect(shownDialogs.join()).not.toContain('End Before Gap');
});

it('ends a walk before the gap after which the phone was at home, also after a restart', async () => {
  await startRecording();
  onward(1000);
  const { length } = locationStore.points;
  const { distanceM, splits } = locationStore;
  expect(splits).toHaveLength(1);
  vi.setSystemTime(Date.now() + 36_000_000);
  onward(300, GABLE);
  await flushRecordingCheckpoint();
  dialogAnswers.push('end before');
  // As if the app were killed before everything is written.
  vi.spyOn(files, 'write').mockRejectedValueOnce(new Error('Full'));
  await stopRecording();
  expect(shownDialogs[0]).toMatch(/leave out the 5 minutes after it\.$/);
  expect(state.getState()).toMatchObject({ phase: 'summary', elapsedSec: 1000, distanceM, splits });
  expect(await restart()).toBe('stopped');
  expect(locationStore.points).toHaveLength(length);
  expect(locationStore).toMatchObject({ distanceM, splits, stoppedElapsedSecs: 1000 });
});

it.each([
  ['a climb, which goes nowhere', 'outdoor_climbing', 1200, 0, 30_900],
  ['nothing since', 'hiking', 0, 0, 900],
  ['a rest since, with GPS', 'hiking', 1200, 0, 900],
  ['the way on', 'hiking', 1200, 1.3, 30_900],
] as const)(
  'counts the hours for which the phone was off only when the walk went on: %s',
  async (_, type, seconds, speedMps, elapsedSec) => {
    recordingFlow.setActivityTypeKey(type);
    await startRecording();
    onward(900);
    await flushRecordingCheckpoint();
    const { lat, lng } = locationStore.points.at(-1)!;
    vi.setSystemTime(Date.now() + 28_800_000);
    expect(await restart()).toBe('live');
    await vi.waitFor(() => expect(fakeLocation.watchers.size).toBe(1), 3000);
    const before = locationStore.points.length;
    onward(seconds, { lat, lng }, speedMps);
    expect(locationStore.points.length > before).toBe(speedMps > 0);
    dialogAnswers.push('go on');
    await stopRecording();
    expect(state.getState()).toMatchObject({ phase: 'summary', elapsedSec });
  },
);

it.each([
  ['during a walk', 5400, 0],
  ['before the first position', 0, 0],
  ['during a walk, and the positions follow it', 5400, 3_600_000],
  ['soon after the start, and the positions follow it', 20, 3_600_000],
])('counts the same time though the phone’s clock is set back %s', async (_, heard, behindMs) => {
  await startRecording();
  onward(heard);
  const from = { startMs: Date.now(), ...locationStore.points.at(-1) };
  for (const fix of createWalk(from).go({ seconds: 600, noiseM: 0 }).fixes) {
    vi.setSystemTime(fix.timestamp - 3_600_000);
    deliverFixes({ ...fix, timestamp: fix.timestamp - behindMs });
  }
  await stopRecording();
  expect(state.getState()).toMatchObject({ phase: 'summary', elapsedSec: expect.closeTo(heard + 600, -1) });
  expect(state.getState().distanceM / (heard + 600)).toBeCloseTo(1.3, 1);
});

it.each([-1, 1])(
  'counts only the walk around a pause without GPS in which the clock was set by %i h',
  async (hours) => {
    const behindMs = -hours * 3_600_000;
    await startRecording();
    onward(600);
    recordingFlow.pauseRecording();
    const from = { ...locationStore.points.at(-1)!, startMs: Date.now() + 1_800_000 };
    vi.setSystemTime(from.startMs - behindMs);
    recordingFlow.resumeRecording();
    for (const fix of createWalk(from).go({ seconds: 600, noiseM: 0 }).fixes) {
      vi.setSystemTime(fix.timestamp - behindMs);
      deliverFixes(fix);
    }
    dialogAnswers.push('go on');
    await stopRecording();
    expect(state.getState()).toMatchObject({ phase: 'summary', elapsedSec: 1200 });
    expect(km()).toBe(1.5);
  },
);

it('counts an hour for which the phone held its positions back, and times each kilometre of it', async () => {
  await startRecording();
  onward(600);
  const from = { startMs: Date.now(), ...locationStore.points.at(-1)! };
  const { fixes } = createWalk(from).go({ seconds: 3600, noiseM: 0 });
  vi.setSystemTime(fixes.at(-1)!.timestamp);
  for (const fix of fixes) deliverFixes(fix);
  await stopRecording();
  expect(state.getState()).toMatchObject({ phase: 'summary', elapsedSec: 4200 });
  const minutes = state.getState().splits.map(({ paceSecPerKm }) => Math.round(paceSecPerKm / 60));
  expect(minutes).toEqual([13, 13, 13, 13, 13]);
});

/** Walks on for ten minutes, while the phone holds its positions back. Returns them in five batches. */
function walkUnheard() {
  const { lat, lng } = locationStore.points.at(-1) ?? { lat: 54.45, lng: -3.2 };
  const { fixes } = createWalk({ startMs: Date.now(), lat, lng }).go({ seconds: 600, noiseM: 0 });
  vi.setSystemTime(fixes.at(-1)!.timestamp + 500);
  return [0, 120, 240, 360, 480].map((at) => fixes.slice(at, at + 120));
}

const km = () => Math.round(state.getState().distanceM / 100) / 10;

it.each([
  ['a walk', 600, 0, 1.5],
  ['a walk whose first positions are among them', 0, 0, 0.8],
  ['a pause', 600, 60, 1.5],
])('waits at Stop for positions that the phone has held back: %s', async (_, heard, paused, length) => {
  fakeLocation.mayBeLate = true;
  await startRecording();
  onward(heard);
  const batches = walkUnheard();
  if (paused) recordingFlow.pauseRecording();
  vi.setSystemTime(Date.now() + paused * 1000);
  const stopped = stopRecording();
  for (const batch of batches) {
    await wait(100);
    vi.setSystemTime(Date.now() + 100);
    deliverFixes(...batch);
    expect(state.getState().paused).toBe(paused > 0);
  }
  // The user drives off before the phone has finished.
  onward(20, locationStore.points.at(-1), 8);
  await stopped;
  expect(state.getState()).toMatchObject({ phase: 'summary', elapsedSec: heard + 600 });
  expect(km()).toBe(length);
});

it('counts nothing from a pause, and all that comes after it, though the phone’s clock was set forward', async () => {
  await startRecording();
  onward(600);
  const walkOn = () => {
    const { time, lat, lng } = locationStore.points.at(-1)!;
    const startMs = Math.max(time, Date.now() - 300_000);
    for (const fix of createWalk({ startMs, lat, lng }).go({ seconds: 600, noiseM: 0 }).fixes) {
      vi.setSystemTime(fix.timestamp + 300_000);
      deliverFixes(fix);
    }
  };
  walkOn();
  recordingFlow.pauseRecording();
  walkOn();
  expect(km()).toBe(1.5);
  recordingFlow.resumeRecording();
  walkOn();
  await stopRecording();
  expect(km()).toBe(2.3);
  expect(state.getState().elapsedSec).toBe(1800);
});

it('counts positions from before a pause that arrive during it or after it, and none from the pause', async () => {
  await startRecording();
  onward(600);
  const [first, ...beforePause] = walkUnheard();
  recordingFlow.pauseRecording();
  deliverFixes(...first!);
  expect(km()).toBe(0.9);
  await flushRecordingCheckpoint();
  expect(await restart()).toBe('live');
  expect(state.getState().paused).toBe(true);
  await vi.waitFor(() => expect(fakeLocation.watchers.size).toBe(1), 3000);

  // The user walks to a café and back to the path without a position getting through.
  const inPause = walkUnheard();
  recordingFlow.resumeRecording();
  for (const batch of [...beforePause, ...inPause]) {
    vi.setSystemTime(Date.now() + 3000);
    deliverFixes(...batch);
  }
  expect(km()).toBe(1.5);
  onward(600, locationStore.points.at(-1));
  await stopRecording();
  expect(km()).toBe(2.3);
  const { elapsedSec, splits } = state.getState();
  expect(elapsedSec).toBe(1827);
  expect(splits.map(({ paceSecPerKm }) => Math.round(paceSecPerKm / 60))).toEqual([13, 13]);
});

it('counts time until Stop, but not the distance of the drive home', async () => {
  await startRecording();
  onward(900);
  const { distanceM } = locationStore;
  onward(1500, locationStore.points.at(-1)!, 25);
  // GPS is silent at Stop, and the phone is locked at once. Android stops the app's timers, and kills the app.
  fakeLocation.mayBeLate = true;
  vi.setSystemTime(Date.now() + 5000);
  vi.spyOn(globalThis, 'setTimeout').mockReturnValueOnce(0 as never);
  const stopped = stopRecording();
  setAppState('background');
  vi.setSystemTime(Date.now() + 3_600_000);
  await waitForRecordingSaves();
  expect(await restart()).toBe('live');
  onward(1);
  await stopped;
  setAppState('active');
  expect(state.getState()).toMatchObject({ phase: 'summary', elapsedSec: 2405, distanceM });
});

it('leaves out what came after the gap: the pause on the way home, and the hill next to it', async () => {
  recorderMap.setState({ fells: [GABLE] });
  await startRecording();
  onward(1000);
  recordingFlow.pauseRecording();
  vi.setSystemTime(Date.now() + 3_600_000);
  recordingFlow.resumeRecording();
  onward(300, GABLE);
  expect(locationStore.summitedFells).toEqual([GABLE]);
  dialogAnswers.push('end before');
  await stopRecording();
  expect(state.getState()).toMatchObject({ phase: 'summary', elapsedSec: 1000, summitedFells: [] });
});

it('counts no lunch that was paused in a walk that ends before a gap', async () => {
  await startRecording();
  onward(600);
  recordingFlow.pauseRecording();
  vi.setSystemTime(Date.now() + 1_800_000);
  recordingFlow.resumeRecording();
  // The user is still sitting there, so the track has no break.
  onward(30, locationStore.points.at(-1), 0);
  onward(370, locationStore.points.at(-1));
  vi.setSystemTime(Date.now() + 36_000_000);
  onward(100, GABLE);
  dialogAnswers.push('end before');
  await stopRecording();
  expect(state.getState()).toMatchObject({ phase: 'summary', elapsedSec: 1000 });
});

it('doesn’t discard a walk that was recorded while the question was still open', async () => {
  await startRecording();
  vi.spyOn(dialog, 'ask').mockImplementationOnce(async () => {
    onward(600);
    return 'yes';
  });
  await stopRecording();
  expect(phase()).toBe('summary');
  expect(state.getState().elapsedSec).toBe(600);
});

it('records on while the app is away, and changes nothing on its screens before it returns', async () => {
  recorderMap.setState({ fells: [GABLE] });
  await startRecording();
  onward(10);
  const shownBefore = state.getState();
  setAppState('background');
  onward(600, GABLE);
  expect(state.getState()).toBe(shownBefore);
  setAppState('active');
  expect(state.getState()).toMatchObject({ elapsedSec: 610, summitedFells: [GABLE] });
});

it('counts two sections far apart as a walk, even if neither is long', () => {
  const at = (lat: number) => ({ lat, lng: -3.2, ele: null, time: START });
  expect(hasMoved({ points: [at(54), at(54.00001)], distanceM: 1 })).toBe(false);
  expect(hasMoved({ points: [at(54), { ...at(54.01), segmentBreak: true }], distanceM: 0 })).toBe(true);
});
