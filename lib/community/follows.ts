import { createStore, useStore } from 'zustand';
import { jsonBody } from '@/lib/api/client';
import { type JsonObject, readNumber } from '@/lib/api/read';
import { followsChanged } from '@/lib/changes/followsChanged';
import { changeAsUser } from '@/lib/session/asUser';
import { onAccountChange } from '@/lib/session/onAccountChange';

export type FollowStatus = 'accepted' | 'pending' | null;

export const readFollowStatus = (value: unknown): FollowStatus =>
  value === 'accepted' || value === 'pending' ? value : null;

/** Follows and unfollows (null) since the app started. Lists of walkers may not show them yet. */
const changedFollows = createStore<{ [walkerId: string]: FollowStatus | undefined }>(() => ({}));
onAccountChange(() => changedFollows.setState({}, true));

const set = (walkerId: string, status: FollowStatus | undefined) =>
  changedFollows.setState({ [walkerId]: status });

/** Call this after blocking a walker, because the service then ends the follow by itself. */
export const markUnfollowed = (walkerId: string) => set(walkerId, null);

/**
 * Whether the user follows a walker or has asked to. The list's own status comes first, then what the user
 * has done since the app started. Only an unfollow overrides the list, because the list may be older.
 */
export const useFollowStatus = (walkerId: string, listed: string | null) =>
  useStore(changedFollows, (all) => (all[walkerId] === null ? null : (listed ?? all[walkerId] ?? null)));

const readCount = ({ followerCount }: JsonObject) => {
  const count = readNumber(followerCount ?? undefined);
  return count !== undefined && count >= 0 ? Math.floor(count) : undefined;
};

async function send(walkerId: string, method: 'POST' | 'DELETE') {
  const reply = await changeAsUser('/follow', jsonBody({ targetUserId: walkerId }, method));
  const status = method === 'POST' ? readFollowStatus(reply.status) : null;
  set(walkerId, method === 'POST' ? (status ?? undefined) : null);
  followsChanged.emit();
  return { status, followerCount: readCount(reply) };
}

/** Resolves to the new status and the walker's number of followers, if the service sends that. */
export const follow = (walkerId: string) => send(walkerId, 'POST');

/** Ends a follow, or withdraws a follow request. */
export const unfollow = (walkerId: string) => send(walkerId, 'DELETE');

/**
 * Follows a walker from a list, which shows the change before the service has answered. Resolves to the
 * walker's number of followers, if the service sends it.
 */
export async function followFromList(walkerId: string) {
  set(walkerId, 'pending');
  try {
    const { status, followerCount } = await follow(walkerId);
    // A successful reply without a status doesn't mean that the service has refused.
    if (!status) set(walkerId, 'pending');
    return followerCount;
  } catch (error) {
    set(walkerId, undefined);
    throw error;
  }
}
