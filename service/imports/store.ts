import type { NewActivity } from '../activities/store';
import type { Columns, Database } from '../core/database';
import { Refusal } from '../core/http';
import { notify } from '../notifications/notify';
import { addAndReplace, findDuplicate } from './importing';

interface JobRow {
  id: number;
  type: string;
  status: 'pending' | 'running' | 'done' | 'dismissed';
  completed_at: string | null;
  total: number;
  done: number;
  activity_ids: string;
}

const JOBS = `SELECT import_jobs.*, count(position) AS total, count(position) - count(waiting) AS done,
    json_group_array(activity_id) FILTER (WHERE activity_id IS NOT NULL) AS activity_ids
  FROM import_jobs LEFT JOIN import_job_items ON job_id = id`;

function reply({ id, type, status, completed_at, total, done, activity_ids }: JobRow) {
  return {
    // The app expects this id as a string.
    id: String(id),
    type,
    status,
    totalCount: total,
    doneCount: done,
    successCount: JSON.parse(activity_ids).length,
    resultIds: completed_at && activity_ids,
    completedAt: completed_at,
  };
}

interface Waiting extends NewActivity {
  /** Columns that only some kinds of activity have. */
  more?: Columns & { source_id: string };
  /** Id of the activity that this one replaces. */
  replaces?: number;
}

/** Adds an import job. It imports a few activities each time that the app asks it to continue. */
export function addImportJob(database: Database, userId: number, type: string, activities: Waiting[]) {
  return database.transaction(() => {
    const id = database.insert('import_jobs', { user_id: userId, type });
    for (const [position, activity] of activities.entries()) {
      database.insert('import_job_items', { job_id: id, position, waiting: JSON.stringify(activity) });
    }
    return id;
  });
}

/** The user's import jobs. Unfinished ones come first, because the app shows the first job. */
export const importJobs = (database: Database, userId: number) =>
  database
    .all<JobRow>(
      `${JOBS} WHERE user_id = ? AND status <> 'dismissed' GROUP BY id
       ORDER BY completed_at IS NOT NULL, id LIMIT 100`,
      userId,
    )
    .map(reply);

export function ownImportJob(database: Database, id: number, userId: number) {
  const job = database.first<JobRow>(`${JOBS} WHERE id = ? AND user_id = ? GROUP BY id`, id, userId);
  if (!job) throw new Refusal(404, 'This import could not be found.');
  return reply(job);
}

/** Imports up to `most` further activities of a job. */
export function importNext(database: Database, jobId: number, most: number) {
  database.transaction(() => {
    const items = database.all<{ position: number; waiting: string }>(
      'SELECT position, waiting FROM import_job_items WHERE job_id = ? AND waiting IS NOT NULL ORDER BY position LIMIT ?',
      jobId,
      most,
    );
    for (const { position, waiting } of items) {
      const { more, replaces, ...activity }: Waiting = JSON.parse(waiting);
      // Another import may have added the activity since, or a copy of it from another device.
      const isThere =
        database.first(
          'SELECT 1 FROM activities WHERE user_id = ? AND source_id = ? AND deleted_at IS NULL AND id IS NOT ?',
          activity.userId,
          more?.source_id ?? null,
          replaces ?? null,
        ) ??
        (replaces === undefined && findDuplicate(database, activity.userId, activity.track));
      database.run(
        'UPDATE import_job_items SET waiting = NULL, activity_id = ? WHERE job_id = ? AND position = ?',
        isThere ? null : addAndReplace(database, replaces, activity, more),
        jobId,
        position,
      );
    }
    database.run("UPDATE import_jobs SET status = 'running' WHERE id = ? AND status = 'pending'", jobId);
    const { changes } = database.run(
      `UPDATE import_jobs SET status = 'done', completed_at = strftime('%Y-%m-%dT%H:%M:%fZ')
       WHERE id = ? AND status = 'running'
         AND NOT EXISTS (SELECT 1 FROM import_job_items WHERE job_id = import_jobs.id AND waiting IS NOT NULL)`,
      jobId,
    );
    if (changes) notifyOfImport(database, jobId);
  });
}

/** Finishes the import first, because the app doesn't ask a dismissed job to continue. */
export function dismissImportJob(database: Database, jobId: number) {
  database.transaction(() => {
    importNext(database, jobId, Number.MAX_SAFE_INTEGER);
    database.run("UPDATE import_jobs SET status = 'dismissed' WHERE id = ?", jobId);
  });
}

/** Adds a notification that still leads to the activities when the app's progress banner is gone. */
function notifyOfImport(database: Database, jobId: number) {
  const job = database.first<JobRow & { user_id: number }>(`${JOBS} WHERE id = ? GROUP BY id`, jobId)!;
  const routeIds: number[] = JSON.parse(job.activity_ids);
  if (routeIds.length === 0) return;
  notify(database, {
    to: job.user_id,
    type: 'import_complete',
    message: `${routeIds.length} ${routeIds.length === 1 ? 'activity' : 'activities'} imported`,
    metadata: { routeIds, source: job.type },
  });
}
