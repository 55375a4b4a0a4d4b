import type { ActivityCardItem } from '@/lib/activities/cardItem';
import { createSignal } from '@/lib/signal';
import { createEdits } from '@/lib/ui/edits';

/** What users can change of an activity, as every list, card and page that shows it calls it. */
export type ActivityFields = Omit<ActivityCardItem, 'id' | 'user' | 'isOwner' | 'createdAt'>;

/** Likes, saves, privacy, edited texts and removals: every list of activities follows. */
export const activityEdits = createEdits<ActivityFields>();

/**
 * Recorded, uploaded, written, restored or stitched, or given another day or track: lists that may hold it, and the
 * walker's summits, are out of date.
 */
export const activityAdded = createSignal();

/** Its page must ask again: more has changed than lists show. */
export const activityChanged = createSignal<[id: string]>();
