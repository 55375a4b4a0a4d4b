import type { Insets } from 'react-native';

/** Phones know `hitSlop` by themselves. */
export const TouchRoom = (_props: { around?: number | Insets | null }) => null;
