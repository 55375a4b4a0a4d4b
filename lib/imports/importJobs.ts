import { readCount, readId } from '@/lib/api/read';
import { listOf, type Read, rawText, recordReader } from '@/lib/api/record';
import { nounFor } from '@/lib/ui/format';

const MAX_JOBS = 100;
const MAX_COUNT = 100_000;

const upTo = (value: unknown) => readCount(value, MAX_COUNT);

/** An import of many activities that runs on the service. */
const readJob = recordReader(
  {
    id: (value) => readId(value),
    /** "strava". Anything else means an import from files. */
    type: rawText(Infinity, 'gpx'),
    /** "pending", "running", "done", "error" or "dismissed". Any other counts as a running import. */
    status: rawText(Infinity, 'error'),
    totalCount: upTo,
    doneCount: upTo,
    successCount: upTo,
    /** The ids of the new activities, as JSON text. */
    resultIds: rawText(),
    completedAt: rawText(),
  },
  'id',
);

export type ImportJob = Read<typeof readJob>;

export const normaliseImportJobs = listOf(MAX_JOBS, readJob);

/** Whether the service can continue the job. */
export const isActive = ({ status }: ImportJob) => status === 'pending' || status === 'running';

const activities = (count: number) => nounFor(count, 'activity', 'activities');

/** What the import banner shows for a job. */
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
