import { detectLiveSummits, findSummitsOnTrack } from '@/lib/recording/liveSummits';
import { safeTrackPoints } from '@/lib/recording/points';
import type { LiveFell, TrackPoint } from '@/lib/recording/types';
import { locationStore } from './locationStore';
import { scheduleRecordingCheckpoint } from './recordingPersistence';

const reachedIds = () => new Set(locationStore.summitedFells.map((fell) => String(fell.id)));

function add(summited: LiveFell[]) {
  if (summited.length === 0) return;
  locationStore.summitedFells = [...locationStore.summitedFells, ...summited];
  // The ledger keeps points only.
  scheduleRecordingCheckpoint(true);
}

/** Adds the hills to the live recording whose top its newest points make reached. */
export function createSummitWatch() {
  /** The list that was looked through. A new one belongs to another recording, or has points added from disk. */
  let track: readonly TrackPoint[] | null = null;
  let hits = new Map<string, number>();
  /** How long the track was at the last look. Times don't tell what is new, since a wrong one may be corrected. */
  let checkedPoints = 0;
  let hadFells = false;

  return (fells: readonly LiveFell[]): void => {
    const { points } = locationStore;
    if (points !== track) {
      track = points;
      hits = new Map();
      checkedPoints = 0;
      hadFells = false;
    }
    if (!hadFells && fells.length > 0) {
      hadFells = true;
      // The walk may have begun without signal, hours before the hills were known.
      add(findSummitsOnTrack(fells, safeTrackPoints(points, false), hits, reachedIds()));
      checkedPoints = points.length;
    }
    // With the display off, several come at once.
    const added = safeTrackPoints(points.slice(checkedPoints), false);
    checkedPoints = points.length;
    for (const point of added) add(detectLiveSummits(fells, point, hits, reachedIds()));
  };
}
