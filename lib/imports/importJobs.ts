import { readCount, readId } from '@/lib/api/read';
import { listOf, type Read, recordReader, written } from '@/lib/api/record';
import { nounFor } from '@/lib/ui/format';

const MAX_JOBS = 100;
const MAX_COUNT = 100_000;

const upTo = (value: unknown) => readCount(value, MAX_COUNT);

/** An import of many activities that the service runs on its own side. */
const readJob = recordReader(
  {
    id: (value) => readId(value),
    /** "strava"; anything else came from files. */
    type: written(Infinity, 'gpx'),
    /** "pending", "running", "done", "error" or "dismissed"; one that this version doesn't know counts as under way. */
    status: written(Infinity, 'error'),
    totalCount: upTo,
    doneCount: upTo,
    successCount: upTo,
    /** JSON text: the ids of the activities that it made. */
    resultIds: written(),
    completedAt: written(),
  },
  'id',
);

export type ImportJob = Read<typeof readJob>;

export const normaliseImportJobs = listOf(MAX_JOBS, readJob);

/** Whether the service goes on with the job when it is asked to. */
export const isActive = ({ status }: ImportJob) => status === 'pending' || status === 'running';

const activities = (count: number) => nounFor(count, 'activity', 'activities');

/** What the banner says of a job. */
export function describeImport(job: ImportJob, isInterrupted: boolean) {
  const { type, status, totalCount, doneCount, successCount } = job;
  const source = type === 'strava' ? 'Strava' : 'GPX';
  const max = Math.max(1, totalCount);
  const imported = `${source} ${activities(successCount)}`;
  if (status === 'done') {
    return {
      phase: 'done',
      source,
      message: `Import complete — ${successCount} ${imported} added`,
      reviewLabel: `Review ${successCount} imported ${imported}`,
      progress: { now: max, max, text: 'Import complete' },
    } as const;
  }
  if (status === 'error') {
    return {
      phase: 'failed',
      source,
      message: `Import failed after ${doneCount} ${activities(doneCount)}`,
      progress: { now: doneCount, max, text: 'Import failed' },
    } as const;
  }
  return {
    phase: 'underWay',
    source,
    message: isInterrupted
      ? 'Import connection interrupted — retrying…'
      : `Importing from ${source}… ${doneCount} / ${totalCount}`,
    progress: { now: doneCount, max, text: `${doneCount} of ${totalCount}` },
  } as const;
}
