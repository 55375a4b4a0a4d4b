import type { ActivityDetail } from '@/lib/activities/activityDetail';
import type { ActivityMediaItem, ActivityRecords } from '@/lib/activities/activityParts';
import { createActivitySource } from '@/lib/activities/activitySource';
import { type PageFacts, pageFacts } from '@/lib/activities/pageFacts';
import {
  activityChanged,
  activityEdits,
  planRerouted,
  plansMayHaveChanged,
} from '@/lib/changes/activityEdits';
import { useItemsWithEdits, useLoad } from '@/lib/ui/useLoad';
import { useValueForKey } from '@/lib/ui/useValueForKey';

const NOTHING: ActivityRecords = { gpx: null, weather: null, forecast: null, photos: [], context: null };

/** The props of every section. */
export interface PageProps {
  activity: ActivityDetail;
  parts: ActivityRecords;
  facts: PageFacts;
}

/** Loads an activity and its parts: first the phone's copy, then the service's answer. */
export function useActivityPage(id: string) {
  const source = useValueForKey(id, () => createActivitySource(id));
  const changes = useValueForKey(id, () => {
    const ofThis = (signal: typeof activityChanged, before = () => {}) => ({
      subscribe: (listener: () => void) =>
        signal.subscribe((changedId) => {
          if (changedId !== id) return;
          before();
          listener();
        }),
    });
    const ifPlan = (listener: () => void) =>
      plansMayHaveChanged.subscribe(() => source.isPlan() && listener());
    return {
      outdatedBy: [ofThis(activityChanged), { subscribe: ifPlan }],
      renewedBy: [ofThis(planRerouted, source.forget)],
    };
  });
  const record = useLoad(id, source.askRecord, { saved: source.savedRecord, ...changes });
  const parts = useLoad(`parts of ${id}`, source.askParts, {
    saved: source.savedParts,
    ...changes,
    renewedBy: [...changes.renewedBy, source.partsOutdated],
  });
  const shown = parts.value ?? NOTHING;
  // The user's own changes show at once, even if the next answer is late or doesn't come.
  const [edited] = useItemsWithEdits(activityEdits, record.value ? [record.value] : []);
  const activity = edited ?? record.value;
  const page: PageProps | null = activity
    ? { activity, parts: shown, facts: pageFacts(activity, shown) }
    : null;
  return {
    page,
    error: record.error,
    isLoading: record.isLoading,
    isSaved: record.isSaved,
    /** There is neither an answer nor a saved copy of the parts yet. */
    arePartsComing: parts.value === undefined,
    reload() {
      record.reload();
      parts.reload();
    },
    setPhotos(photos: ActivityMediaItem[]) {
      parts.change((all) => ({ ...all, photos }));
      source.keepPhotos(photos);
      activityEdits.update(id, { photos });
    },
  };
}

export type ActivityPageState = ReturnType<typeof useActivityPage>;
