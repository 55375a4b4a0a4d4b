import { expect, test } from 'vitest';
import { activityEdits } from '@/lib/changes/activityEdits';
import { answerRequests } from '@/lib/testing/requests';
import { secureStore } from '@/platform/secureStore';
import { filterLibrary, type LibrarySection, loadActivityLibrary } from './library';

const named = (items: { name: string }[]) => items.map(({ name }) => name);

test('only what was walked is found by its hills', async () => {
  await secureStore.set('api_token', 'token');
  const walk = { id: 1, name: 'Sunday', summitedFells: [{ name: 'Great Gable' }] };
  answerRequests(() => ({ completedRoutes: [walk], binRoutes: [walk] }));
  const library = await loadActivityLibrary();
  const find = (section: LibrarySection, text: string) =>
    named(filterLibrary(library[section], { section, text, type: '', sort: 'date-desc' }));
  expect(find('activities', 'gable')).toEqual(['Sunday']);
  expect(find('deleted', 'gable')).toEqual([]);
  expect(find('deleted', 'SUN')).toEqual(['Sunday']);
});

test('a name that was changed elsewhere takes the place of one that was changed here before', async () => {
  await secureStore.set('api_token', 'token');
  activityEdits.update('1', { name: 'Changed here' });
  answerRequests(() => ({ completedRoutes: [{ id: 1, name: 'Changed elsewhere' }] }));
  const { activities } = await loadActivityLibrary();
  expect(named(activityEdits.apply(activities, activityEdits.store.getState()))).toEqual([
    'Changed elsewhere',
  ]);
});
