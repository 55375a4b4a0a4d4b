import { asObject } from '@/lib/api/read';
import { fetchJsonAsUser } from '@/lib/session/asUser';
import { readPeople } from './people';

const MAX_PEOPLE = 1000;

const ask = async (path: string, signal: AbortSignal) => {
  const reply = await fetchJsonAsUser(path, { signal });
  const { users, followers } = asObject(reply);
  return readPeople(users ?? followers ?? reply, MAX_PEOPLE);
};

export const loadFollowing = (userId: string, signal: AbortSignal) =>
  ask(`/users/${encodeURIComponent(userId)}/follows?type=following`, signal);

export const loadFollowers = (signal: AbortSignal) => ask('/account/followers', signal);

export const searchPeople = (text: string, signal: AbortSignal) =>
  ask(`/users?q=${encodeURIComponent(text)}`, signal);
