import { expect, it } from 'vitest';
import { normaliseActivityDetail } from '@/lib/activities/activityDetail';
import { changesToSave, type EditForm, editFormOf } from '@/lib/activities/editing';
import { createTestService } from '@/service/testing';

/** A new value for each field of the form. Media are left out, because they are uploaded separately. */
const OTHER: Omit<EditForm, 'media'> = {
  name: 'Another name',
  description: 'Another way down.',
  activityType: 'running',
  isPrivate: true,
  date: '2025-03-02',
  time: '07:45',
  visibility: {
    distance: false,
    ascent: false,
    duration: false,
    pace: false,
    heartRate: false,
    photos: false,
    map: false,
    allowGpxDownload: false,
  },
};

it.each(Object.entries(OTHER))('%s of an activity is sent, saved and read again', async (part, value) => {
  const { send, signIn } = createTestService();
  const owner = await signIn();
  const read = async () =>
    editFormOf(normaliseActivityDetail((await send('GET', '/activity/1', owner)).body)!, []);
  const saved = await read();
  const form = { ...saved, [part]: value };
  expect(form).not.toEqual(saved);
  await send('PATCH', '/activity/1', { ...owner, body: changesToSave(form, saved) });
  expect(await read()).toEqual(form);
});
