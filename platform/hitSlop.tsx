import type { Insets } from 'react-native';

/** Not needed on a phone, which supports `hitSlop`. */
export const HitSlop = (_props: { around?: number | Insets | null }) => null;
