import { createSignal } from '@/lib/signal';

/** The upload buttons of several screens call the first; the tab layout answers by opening the upload screen. */
export const { emit: openUploadSheet, subscribe: subscribeUploadSheet } = createSignal();
