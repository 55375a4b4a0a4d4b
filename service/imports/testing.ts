import { measureTrack } from '../activities/measure';
import type { NewActivity } from '../activities/store';
import { walk } from '../demonstration/walks';

/** Short walks for a test's import: "Walk 1", "Walk 2" and so on. */
export function walksToImport(userId: number, count: number): NewActivity[] {
  return Array.from({ length: count }, (_, at) => {
    const track = walk(
      [
        [54.6, -3.13, 90],
        [54.601, -3.131, 120],
      ],
      Date.parse('2026-05-02T09:30:00Z') - at * 86_400_000,
    );
    return {
      userId,
      name: `Walk ${at + 1}`,
      description: '',
      activityType: 'hiking',
      isPrivate: false,
      fells: [],
      track,
      ...measureTrack(track),
    };
  });
}
