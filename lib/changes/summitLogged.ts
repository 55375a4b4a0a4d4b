import { createSignal } from '@/lib/signal';
import { activityAdded, activityEdits } from './activityEdits';

/** The walker has ticked a hill off, or taken that back. */
export const summitLogged = createSignal();

/** After each of these, the progress shown elsewhere no longer holds: hills come and go with their walks, too. */
export const summitChanges = [summitLogged, activityAdded, activityEdits.removed];
