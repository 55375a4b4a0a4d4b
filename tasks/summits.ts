import { detectLiveSummits, findSummitsOnTrack } from '@/lib/recording/liveSummits';
import { safeTrackPoints } from '@/lib/recording/points';
import type { LiveFell, TrackPoint } from '@/lib/recording/types';
import { locationStore } from './locationStore';
import { scheduleRecordingCheckpoint } from './recordingPersistence';

const reachedIds = () => new Set(locationStore.summitedFells.map((fell) => String(fell.id)));

function add(summited: LiveFell[]) {
  if (summited.length === 0) return;
  locationStore.summitedFells = [...locationStore.summitedFells, ...summited];
  // New points reach the disk at once, but summits only with a checkpoint.
  scheduleRecordingCheckpoint(true);
}

/** Adds a hill to the live recording once the newest points have reached its top. */
export function createSummitWatch() {
  /** The array checked last. A new one is another recording, or the points were merged or corrected. */
  let track: readonly TrackPoint[] | null = null;
  let hits = new Map<string, number>();
  /** How many points have been checked. */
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
      // If the walk began without signal, the hills may load hours later. So check the whole track.
      add(findSummitsOnTrack(fells, safeTrackPoints(points, false), hits, reachedIds()));
      checkedPoints = points.length;
    }
    // With the screen off, several points arrive at once.
    const added = safeTrackPoints(points.slice(checkedPoints), false);
    checkedPoints = points.length;
    for (const point of added) add(detectLiveSummits(fells, point, hits, reachedIds()));
  };
}
