import { createSignal } from '@/lib/signal';

/** The first is for a screen that has just started an import: its progress shows at once. */
export const { emit: wakeImportProgress, subscribe: subscribeImportProgressWake } = createSignal();
