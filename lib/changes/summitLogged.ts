import { createSignal } from '@/lib/signal';
import { activityAdded, activityEdits } from './activityEdits';

/** The walker has ticked a hill off, or taken that back. */
export const summitLogged = createSignal();

/** Hills come and go with their walks. */
export const walkChanges = [activityAdded, activityEdits.removed];

/** After each of these, the progress shown elsewhere no longer holds. */
export const summitChanges = [summitLogged, ...walkChanges];
