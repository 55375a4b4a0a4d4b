import { createStore, useStore } from 'zustand';
import { jsonBody } from '@/lib/api/client';
import { type JsonObject, readNumber } from '@/lib/api/read';
import { followsChanged } from '@/lib/changes/followsChanged';
import { whenAccountChanges } from '@/lib/session/accountForgotten';
import { changeAsUser } from '@/lib/session/asUser';

export type FollowStatus = 'accepted' | 'pending' | null;

export const readFollowStatus = (value: unknown): FollowStatus =>
  value === 'accepted' || value === 'pending' ? value : null;

/** What the user did while the app runs, null for an end: lists of walkers may not tell it. */
const done = createStore<{ [walkerId: string]: FollowStatus | undefined }>(() => ({}));
whenAccountChanges(() => done.setState({}, true));

const set = (walkerId: string, status: FollowStatus | undefined) => done.setState({ [walkerId]: status });

/** The service ends a follow by itself when either blocks the other. */
export const followEnded = (walkerId: string) => set(walkerId, null);

/**
 * Whether the user follows a walker, or has asked to: as their list says, else as the user did it. A list from before
 * the user ended it is wrong.
 */
export const useFollowStatus = (walkerId: string, listed: string | null) =>
  useStore(done, (all) => (all[walkerId] === null ? null : (listed ?? all[walkerId] ?? null)));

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

/** The walker's new standing; a count that the service doesn't tell is undefined. */
export const follow = (walkerId: string) => send(walkerId, 'POST');

/** Ends a follow, or takes a request back. */
export const unfollow = (walkerId: string) => send(walkerId, 'DELETE');

/** For a list, which doesn't wait for the answer. Gives the walker's followers, when the service tells them. */
export async function followFromList(walkerId: string) {
  set(walkerId, 'pending');
  try {
    const { status, followerCount } = await follow(walkerId);
    // A reply without a status is no refusal.
    if (!status) set(walkerId, 'pending');
    return followerCount;
  } catch (error) {
    set(walkerId, undefined);
    throw error;
  }
}
