import type { Database } from '../core/database';
import { Refusal } from '../core/http';
import { personOf } from './people';
import { type Settings, settingsOf } from './settings';

/**
 * The name of a page's owner, and whether the page is locked for this viewer. `setting` is the owner's
 * setting that opens pages of this kind to others.
 */
export function pageAccessOf(
  database: Database,
  ownerId: number,
  viewerId: number,
  setting?: keyof Settings,
) {
  const person = personOf(database, ownerId, viewerId);
  if (!person) throw new Refusal(404, 'This walker could not be found.');
  const { is_open } = database.first<{ is_open: 0 | 1 }>(
    'SELECT is_open FROM people_seen WHERE id = ? AND viewer_id = ?',
    ownerId,
    viewerId,
  )!;
  const isShown =
    ownerId === viewerId || (is_open === 1 && (!setting || settingsOf(database, ownerId)[setting] !== false));
  return { name: person.name, locked: !isShown };
}
