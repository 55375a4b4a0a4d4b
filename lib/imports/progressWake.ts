import { createSignal } from '@/lib/signal';

/** A screen that has started an import calls `wakeImportProgress`, so that the progress shows at once. */
export const { emit: wakeImportProgress, subscribe: subscribeImportProgressWake } = createSignal();
