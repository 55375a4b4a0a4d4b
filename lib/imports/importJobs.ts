import { asText, boundedObjectArray, readCount, readId } from '@/lib/api/read';

/** An import of many activities that the service runs on its own side. */
export interface ImportJob {
  id: string;
  /** "strava"; anything else came from files. */
  type: string;
  /** "pending", "running", "done", "error" or "dismissed"; one that this version doesn't know counts as under way. */
  status: string;
  totalCount: number;
  doneCount: number;
  successCount: number;
  /** JSON text: the ids of the activities that it made. */
  resultIds: string | null;
  completedAt: string | null;
}

const MAX_JOBS = 100;
const MAX_COUNT = 100_000;

export function normaliseImportJobs(list: unknown): ImportJob[] {
  return boundedObjectArray(list, MAX_JOBS).flatMap((job) => {
    const id = readId(job.id);
    if (!id) return [];
    return {
      id,
      type: asText(job.type) ?? 'gpx',
      status: asText(job.status) ?? 'error',
      totalCount: readCount(job.totalCount, MAX_COUNT),
      doneCount: readCount(job.doneCount, MAX_COUNT),
      successCount: readCount(job.successCount, MAX_COUNT),
      resultIds: asText(job.resultIds),
      completedAt: asText(job.completedAt),
    };
  });
}

/** Whether the service goes on with the job when it is asked to. */
export const isActive = ({ status }: ImportJob) => status === 'pending' || status === 'running';

const activities = (count: number) => (count === 1 ? 'activity' : 'activities');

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
