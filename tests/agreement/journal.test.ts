import { describe, expect, test } from 'vitest';
import { type ActivityDetail, normaliseActivityDetail } from '@/lib/activities/activityDetail';
import { type ActivityParticipant, normaliseParticipants } from '@/lib/activities/editorSource';
import { normaliseMemberList } from '@/lib/api/members';
import type { JsonObject } from '@/lib/api/read';
import { type JournalEntry, journalBody, newEntry, uploadForm } from '@/lib/imports/journalEntry';
import { files } from '@/platform/files';
import { createTestService } from '@/service/testing';

const { send, signIn, signUp } = createTestService();
const [walker, friend] = [await signIn(), await signUp('Ewan')];

const HILL = { id: 1, slug: null, metres: 451, classification: null, classifications: [] };

interface Saved {
  reply: JsonObject;
  activity: ActivityDetail;
  people: ActivityParticipant[];
}

/**
 * A new value for each part of an entry, how to read it from the activity's page, and what the page shows if
 * that differs from the value.
 */
const PARTS: {
  [Part in keyof JournalEntry]: [value: JournalEntry[Part], read: (saved: Saved) => unknown, shown?: unknown];
} = {
  title: ['Up in the mist', ({ activity }) => activity.name],
  body: ['Saw nobody all day.', ({ activity }) => activity.description],
  date: ['2025-03-02', ({ activity }) => activity.startTime?.slice(0, 10)],
  activityType: ['running', ({ activity }) => activity.activityType],
  isPrivate: [false, ({ activity }) => activity.isPrivate],
  place: [
    { name: 'Keswick', displayName: 'Keswick, town', lat: 54.6, lng: -3.13 },
    ({ reply }) => reply.locationName,
    'Keswick',
  ],
  fells: [
    [
      { ...HILL, name: 'Catbells', summited: true },
      { ...HILL, name: 'Skiddaw', summited: false },
    ],
    ({ activity: { baggedFells, taggedFells } }) =>
      [baggedFells, taggedFells].map((fells) => fells.map(({ name }) => name)),
    [['Catbells'], ['Skiddaw']],
  ],
  people: [
    normaliseMemberList([{ id: friend.user.id, name: 'Ewan' }]),
    ({ people }) => people.map(({ name }) => name),
    ['Ewan'],
  ],
};

const GPX = `<gpx><trk><trkseg>${[55.1, 55.11, 55.12].map((lat) => `<trkpt lat="${lat}" lon="-2.5"/>`).join('')}</trkseg></trk></gpx>`;

const WAYS = {
  async 'a journal entry'(entry: JournalEntry) {
    return send('POST', '/journal', { ...walker, body: journalBody(entry) });
  },
  async 'a file with its story'(entry: JournalEntry) {
    const uri = `${files.cache}walk.gpx`;
    await files.write(uri, GPX);
    const body = await uploadForm(entry, { uri, name: 'walk.gpx' });
    return send('POST', '/gpx/upload?force=true', { ...walker, body });
  },
};

describe.each(Object.entries(WAYS))('%s', (_, post) => {
  test.each(Object.entries(PARTS))(
    'brings its %s to the page',
    async (part, [value, read, shown = value]) => {
      const { body } = await post({ ...newEntry(), body: 'Wind from the west.', [part]: value });
      const path = `/activity/${body.route.id}`;
      const reply = (await send('GET', path, walker)).body;
      const { participants } = (await send('GET', `${path}/participants`, walker)).body;
      const activity = normaliseActivityDetail(reply)!;
      expect(read({ reply, activity, people: normaliseParticipants(participants) })).toEqual(shown);
    },
  );
});
