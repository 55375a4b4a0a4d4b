import { createSignal } from '@/lib/signal';

/** A change of account has begun: whoever keeps something of the old one lets it go. */
export const accountForgotten = createSignal();
