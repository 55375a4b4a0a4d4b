import { createSignal } from '@/lib/signal';
import { activityAdded, activityEdits } from './activityEdits';

/** The user has marked a hill as climbed, or has undone that. */
export const summitLogged = createSignal();

/** A walk that is added or removed also changes which hills the user has climbed. */
export const walkChanges = [activityAdded, activityEdits.removed];

/** After any of these signals, the user's progress on hills is out of date. */
export const summitChanges = [summitLogged, ...walkChanges];
