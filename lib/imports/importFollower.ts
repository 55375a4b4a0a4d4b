import { createStore } from 'zustand/vanilla';
import { WEB_ORIGIN } from '@/lib/api/address';
import { type ApiRequestOptions, apiRequest, jsonBody } from '@/lib/api/client';
import { asObject } from '@/lib/api/read';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { appState } from '@/platform/appState';
import { dialog } from '@/platform/dialog';
import { network } from '@/platform/network';
import { type ImportJob, isActive, normaliseImportJobs } from './importJobs';
import { subscribeImportProgressWake } from './progressWake';

const WHILE_ACTIVE_MS = 3000;
const AFTER_FAILURE_MS = 60_000;

interface ImportProgress {
  jobs: ImportJob[];
  /** The last request failed: what is shown may be out of date. */
  isInterrupted: boolean;
  /** Ids of the jobs that are being dismissed. */
  dismissing: string[];
}

/** Rejects also when the account has changed meanwhile: the reply is then about somebody else's imports. */
async function ask(token: string, path: string, options?: ApiRequestOptions) {
  const reply = await apiRequest(`${WEB_ORIGIN}/api/import-jobs${path}`, { ...options, token });
  if ((await readSessionToken()) !== token) throw new Error('The account has changed.');
  return reply;
}

const pathOf = ({ id }: ImportJob) => `/${encodeURIComponent(id)}`;

/** Follows the import jobs of one signed-in user, and asks the service to go on with the first active one. */
export function createImportFollower() {
  const state = createStore<ImportProgress>(() => ({ jobs: [], isInterrupted: false, dismissing: [] }));
  // A list that was on its way during a dismissal still holds the job.
  const dismissed = new Set<string>();
  let isFollowing = false;
  let isPolling = false;
  let isAskedAgain = false;
  let timer: ReturnType<typeof setTimeout> | undefined;

  async function goOnWith(token: string, job: ImportJob) {
    const reply = await ask(token, `${pathOf(job)}/process`, { method: 'POST' });
    const [next] = normaliseImportJobs([asObject(await reply.json()).job]);
    if (next?.id !== job.id) throw new Error('The reply is about another import.');
    state.setState(({ jobs }) => ({
      jobs: jobs.map((each) => (each.id === next.id ? next : each)),
      isInterrupted: false,
    }));
  }

  /** Resolves to the time until the next poll, or to null when there is nothing to wait for. */
  async function pollOnce(): Promise<number | null> {
    const token = await readSessionToken();
    if (!token) {
      state.setState({ jobs: [], isInterrupted: false });
      return null;
    }
    let nextMs = AFTER_FAILURE_MS;
    try {
      const reply = asObject(await (await ask(token, '')).json());
      const jobs = normaliseImportJobs(reply.jobs).filter(({ id }) => !dismissed.has(id));
      state.setState({ jobs, isInterrupted: false });
      const active = jobs.find(isActive);
      if (!active) return null;
      nextMs = WHILE_ACTIVE_MS;
      await goOnWith(token, active);
    } catch {
      state.setState({ isInterrupted: true });
    }
    return nextMs;
  }

  async function poll() {
    clearTimeout(timer);
    if (!isFollowing || appState.current() !== 'active') return;
    // The poll under way may have read the list before the import began that this call is about.
    isAskedAgain = isPolling;
    if (isPolling) return;
    isPolling = true;
    const nextMs = await pollOnce();
    isPolling = false;
    if (isAskedAgain) await poll();
    else if (nextMs) timer = setTimeout(poll, nextMs);
  }

  async function dismiss(job: ImportJob) {
    if (state.getState().dismissing.includes(job.id)) return;
    state.setState(({ dismissing }) => ({ dismissing: [...dismissing, job.id] }));
    const token = await readSessionToken();
    try {
      if (!token) throw new Error('Nobody is signed in.');
      await ask(token, pathOf(job), jsonBody({ status: 'dismissed' }, 'PATCH'));
      dismissed.add(job.id);
      state.setState(({ jobs }) => ({ jobs: jobs.filter(({ id }) => id !== job.id) }));
    } catch {
      // Whoever has been signed out meanwhile has other worries.
      if (isFollowing && (await readSessionToken()) === token) {
        void dialog.tell('Could not dismiss import', 'Check your connection and try again.');
      }
    }
    state.setState(({ dismissing }) => ({ dismissing: dismissing.filter((id) => id !== job.id) }));
  }

  return {
    state,
    /** Polls now, whatever the last poll found. */
    poll,
    dismiss,
    /** Returns the operation that ends it. */
    follow() {
      isFollowing = true;
      void poll();
      const subscriptions = [
        subscribeImportProgressWake(poll),
        appState.subscribe(poll),
        network.subscribe((isOnline) => isOnline && void poll()),
      ];
      return () => {
        isFollowing = false;
        clearTimeout(timer);
        for (const unsubscribe of subscriptions) unsubscribe();
      };
    },
  };
}
