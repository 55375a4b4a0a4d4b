import { createSignal } from '@/lib/signal';

/** The user has changed their name, picture or description. */
export const profileChanged = createSignal();
