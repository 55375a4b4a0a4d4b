import { detectLiveSummits } from '@/lib/recording/liveSummits';
import { lastSafeTrackPoint } from '@/lib/recording/points';
import type { LiveFell } from '@/lib/recording/types';
import { locationStore } from './locationStore';
import { scheduleRecordingCheckpoint } from './recordingPersistence';

/** Adds the hills to the live recording whose top its newest point makes reached. */
export function createSummitWatch() {
  let recordingId: string | null = null;
  let hits = new Map<string, number>();
  let checkedMs = 0;

  return (fells: readonly LiveFell[]): void => {
    if (locationStore.recoverySessionId !== recordingId) {
      recordingId = locationStore.recoverySessionId;
      hits = new Map();
      checkedMs = 0;
    }
    const point = lastSafeTrackPoint(locationStore.points, false);
    if (!point || point.time <= checkedMs) return;
    checkedMs = point.time;
    const reached = new Set(locationStore.summitedFells.map((fell) => String(fell.id)));
    const summited = detectLiveSummits(fells, point, hits, reached);
    if (summited.length === 0) return;
    locationStore.summitedFells = [...locationStore.summitedFells, ...summited];
    // The ledger keeps points only.
    scheduleRecordingCheckpoint(true);
  };
}
