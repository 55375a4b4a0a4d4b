import type { Database } from '../core/database';
import { WALKERS, type Walker } from './content';

export function walkerIds(database: Database): Record<Walker, number> {
  const ids = Object.entries(WALKERS).map(([walker, { email }]) => {
    const { id } = database.first<{ id: number }>('SELECT id FROM users WHERE email = ?', email)!;
    return [walker, id];
  });
  return Object.fromEntries(ids);
}

/** Also has the people of the full demonstration, by the part of their email address before the @. */
export const everybody = (database: Database): Record<string, number> => ({
  ...Object.fromEntries(
    database
      .all<{ id: number; email: string }>('SELECT id, email FROM users')
      .map(({ id, email }) => [email.split('@')[0], id]),
  ),
  ...walkerIds(database),
});
