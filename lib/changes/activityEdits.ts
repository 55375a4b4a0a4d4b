import type { ActivityCardItem } from '@/lib/activities/cardItem';
import { createSignal } from '@/lib/signal';
import { createEdits } from '@/lib/ui/edits';
import { appState } from '@/platform/appState';

/** The fields of an activity that can change. Every list, card and page must use these names. */
export type ActivityFields = Omit<ActivityCardItem, 'id' | 'user' | 'isOwner' | 'createdAt'>;

/** The user's own changes to activities, such as likes, new texts and removals. Every list shows them. */
export const activityEdits = createEdits<ActivityFields>();

/**
 * Emits when an activity was recorded, uploaded, entered by hand, restored or stitched, or has a new date or
 * track. Lists that may contain it, and the user's summits, are then out of date.
 */
export const activityAdded = createSignal();

/** Emits when a plan has another line. From then on, nobody must be led along the old one. */
export const planRerouted = createSignal<[id: string]>();

/** Emits when the user returns to the app. They may have changed their plans on another device meanwhile. */
export const plansMayHaveChanged = {
  subscribe: (listener: () => void) =>
    appState.subscribe((state) => {
      if (state === 'active') listener();
    }),
};

/** Emits when an activity's page must load again, because more has changed than lists show. */
export const activityChanged = createSignal<[id: string]>();
