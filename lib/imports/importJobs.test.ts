import { describe, expect, it } from 'vitest';
import { describeImport, normaliseImportJobs } from './importJobs';

const read = (job: object) => normaliseImportJobs([{ id: 1, ...job }])[0]!;

describe('reading jobs', () => {
  it('keeps what can be used of whatever the service sends', () => {
    const sent = { id: ' 7 ', type: 4, totalCount: '12.9', doneCount: -3, successCount: 1e9, resultIds: [1] };
    expect(normaliseImportJobs([null, 'job', { id: ' ' }, { status: 'done' }, { id: 0 }, sent])).toEqual([
      expect.objectContaining({ id: '0' }),
      {
        id: '7',
        type: 'gpx',
        status: 'error',
        totalCount: 12,
        doneCount: 0,
        successCount: 100_000,
        resultIds: null,
        completedAt: null,
      },
    ]);
    expect(normaliseImportJobs({ id: 1 })).toEqual([]);
  });

  it('reads the first hundred objects', () => {
    const list = Array.from({ length: 150 }, (_, id) => [null, { id }]).flat();
    expect(normaliseImportJobs(list).at(-1)?.id).toBe('99');
  });
});

describe('the banner’s text', () => {
  it.each([
    [{ type: 'strava', status: 'done', successCount: 1 }, 'Import complete — 1 Strava activity added'],
    [{ status: 'done', successCount: 0 }, 'Import complete — 0 GPX activities added'],
    [{ status: 'error', doneCount: 1 }, 'Import failed after 1 activity'],
    [{ status: 'error', doneCount: 2 }, 'Import failed after 2 activities'],
    [{ type: 'fit', status: 'queued', doneCount: 2, totalCount: 9 }, 'Importing from GPX… 2 / 9'],
  ])('of %j', (job, message) => {
    expect(describeImport(read(job), false).message).toBe(message);
  });

  it('tells of a lost connection only while there is something to wait for', () => {
    expect(describeImport(read({ status: 'running' }), true).message).toContain('interrupted');
    expect(describeImport(read({ status: 'done' }), true).message).toContain('complete');
  });

  it('gives screen readers a scale even for an empty job', () => {
    expect(describeImport(read({ status: 'pending' }), false).progress).toEqual({
      now: 0,
      max: 1,
      text: '0 of 0',
    });
  });
});
