import { createSignal } from '@/lib/signal';

/** Any upload button can call `openUploadSheet`. The tab layout subscribes, and opens the upload screen. */
export const { emit: openUploadSheet, subscribe: subscribeUploadSheet } = createSignal();
