import { createSignal } from '@/lib/signal';

/** The user has another name, picture or description of themselves. */
export const profileChanged = createSignal();
