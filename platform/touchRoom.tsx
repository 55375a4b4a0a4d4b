import type { Insets } from 'react-native';

/** Not needed on a phone, which supports `hitSlop`. */
export const TouchRoom = (_props: { around?: number | Insets | null }) => null;
