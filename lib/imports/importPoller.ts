import { createStore } from 'zustand/vanilla';
import { webApi } from '@/lib/api/address';
import { type ApiRequestOptions, jsonBody } from '@/lib/api/client';
import { isCancelled } from '@/lib/api/errors';
import { asObject } from '@/lib/api/read';
import { activityAdded } from '@/lib/changes/activityEdits';
import { requestAsUser } from '@/lib/session/asUser';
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

const ask = (path: string, options?: ApiRequestOptions) =>
  requestAsUser(webApi(`/import-jobs${path}`), options);

const pathOf = ({ id }: ImportJob) => `/${encodeURIComponent(id)}`;

/** Polls the import jobs of the signed-in user, and tells the service to continue the first active one. */
export function createImportPoller() {
  const state = createStore<ImportProgress>(() => ({ jobs: [], isInterrupted: false, dismissing: [] }));
  // A list that was requested before a dismissal may still contain the dismissed job.
  const dismissed = new Set<string>();
  let isFollowing = false;
  let isPolling = false;
  let isAskedAgain = false;
  let timer: ReturnType<typeof setTimeout> | undefined;

  function show(jobs: ImportJob[]) {
    const goesOn = ({ id }: ImportJob) => jobs.some((job) => job.id === id && isActive(job));
    const isOneOver = !state.getState().jobs.filter(isActive).every(goesOn);
    state.setState({ jobs, isInterrupted: false });
    if (isOneOver) activityAdded.emit();
  }

  async function goOnWith(job: ImportJob) {
    const reply = await ask(`${pathOf(job)}/process`, { method: 'POST' });
    const [next] = normaliseImportJobs([asObject(await reply.json()).job]);
    if (next?.id !== job.id) throw new Error('The reply is about another import.');
    show(state.getState().jobs.map((each) => (each.id === next.id ? next : each)));
  }

  /** Resolves to the time until the next poll, or to null when there is nothing to wait for. */
  async function pollOnce(): Promise<number | null> {
    if (!(await readSessionToken())) {
      state.setState({ jobs: [], isInterrupted: false });
      return null;
    }
    let nextMs = AFTER_FAILURE_MS;
    try {
      const reply = asObject(await (await ask('')).json());
      const jobs = normaliseImportJobs(reply.jobs).filter(({ id }) => !dismissed.has(id));
      show(jobs);
      const active = jobs.find(isActive);
      if (!active) return null;
      nextMs = WHILE_ACTIVE_MS;
      await goOnWith(active);
    } catch {
      state.setState({ isInterrupted: true });
    }
    return nextMs;
  }

  async function runAndSchedule() {
    clearTimeout(timer);
    if (!isFollowing || appState.current() !== 'active') return;
    // The running poll may have read the list just before a new import began, so poll again after it.
    isAskedAgain = isPolling;
    if (isPolling) return;
    isPolling = true;
    const nextMs = await pollOnce();
    isPolling = false;
    if (isAskedAgain) await runAndSchedule();
    else if (nextMs) timer = setTimeout(runAndSchedule, nextMs);
  }

  async function dismiss(job: ImportJob) {
    if (state.getState().dismissing.includes(job.id)) return;
    state.setState(({ dismissing }) => ({ dismissing: [...dismissing, job.id] }));
    try {
      await ask(pathOf(job), jsonBody({ status: 'dismissed' }, 'PATCH'));
      dismissed.add(job.id);
      state.setState(({ jobs }) => ({ jobs: jobs.filter(({ id }) => id !== job.id) }));
    } catch (error) {
      // After a sign-out, the user need not hear of the failure.
      if (isFollowing && !isCancelled(error) && (await readSessionToken())) {
        void dialog.tell('Could not dismiss import', 'Check your connection and try again.');
      }
    }
    state.setState(({ dismissing }) => ({ dismissing: dismissing.filter((id) => id !== job.id) }));
  }

  return {
    state,
    /** Polls now, whatever the last poll found. */
    runAndSchedule,
    dismiss,
    /** Starts to follow the jobs. The returned function stops it. */
    follow() {
      isFollowing = true;
      void runAndSchedule();
      const subscriptions = [
        subscribeImportProgressWake(runAndSchedule),
        appState.subscribe(runAndSchedule),
        network.subscribe((isOnline) => isOnline && void runAndSchedule()),
      ];
      return () => {
        isFollowing = false;
        clearTimeout(timer);
        for (const unsubscribe of subscriptions) unsubscribe();
      };
    },
  };
}
